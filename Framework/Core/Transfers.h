#pragma once

#include "DeviceModel/Services/Transfer/TransferService.h"
#include "Framework/Core/RequestWorker.h"

#include <string>

class CDTMCoreImpl;

// The frame's uploads and downloads of the whole data set. Frame and controls hear how each of them ends.
class CTransfers
{
public:
    explicit CTransfers(CDTMCoreImpl& dtm) : m_dtm(dtm) {}

    // False when the transfer will not take place.
    bool RequestUpload(const std::string& invokeId);
    bool RequestDownload(const std::string& invokeId);
    // Of the request with this id, if it is not finished.
    void Cancel(const std::string& invokeId);

private:
    struct Direction;
    static const Direction upload;
    static const Direction download;

    bool Request(const Direction& direction, const std::string& invokeId);
    void Run(const Direction& direction, const std::string& invokeId, const std::stop_token& stop);
    TransferResult Perform(const Direction& direction, const std::stop_token& stop);
    void MakeOnlineStoreEqual();

    CDTMCoreImpl& m_dtm;
};
