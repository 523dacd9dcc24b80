#pragma once

#include "DeviceModel/Services/Transfer/TransferService.h"
#include "Framework/Base/Gate.h"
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

    // The data set stays as it is until the pass has gone.
    bool Request(const Direction& direction, const std::string& invokeId, CGate::Pass pass);
    void Run(const Direction& direction, const std::string& invokeId, CGate::Pass pass, const std::stop_token& stop);
    TransferResult Perform(const Direction& direction, const std::stop_token& stop);
    void MakeOnlineStoreEqual();

    CDTMCoreImpl& m_dtm;
};
