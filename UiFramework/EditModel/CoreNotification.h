#pragma once

#include <cstdint>

// What the core tells its user interfaces. The numbers are part of their protocol.
enum class CoreNotification : std::int32_t
{
    DtmInformation = 1,
    // The text is the id of the parameter.
    ValueChanged = 100,
    EditActionsChanged = 110,
    ViewChanged = 120,
    StructureChanged = 130,
    ViewStatesChanged = 131,
    // Reading the whole device into the online data set.
    ConsistencyProgress = 140,
    ConsistencyStarted = 141,
    ConsistencyFinished = 142,
    IdentityCheckStarted = 150,
    IdentityCheckEnded = 151,
    DownloadRequested = 500,
    UploadRequested = 501,
    DownloadEnded = 502,
    UploadEnded = 503,
    EditActionPage = 1600,
    EditActionEnded = 1601,
    MethodPage = 5000,
    MethodEnded = 5001,
    MethodValues = 5002
};
