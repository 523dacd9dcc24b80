/*
 * One object that owns the logger, the name lookup and the store registry of a device model and
 * merely refers to its host, which must outlive it.
 */
#pragma once

#include "DeviceModel/Context/CommonServices.h"
#include "DeviceModel/Context/IDeviceModelHost.h"
#include "DeviceModel/Context/ParameterStores.h"

// What every service of one device model works with.
struct DeviceContext
{
    explicit DeviceContext(IDeviceModelHost& modelHost) : host(modelHost) {}
    DeviceContext(const DeviceContext&) = delete;
    DeviceContext& operator=(const DeviceContext&) = delete;

    const CDeviceModelLogger& GetLogger() const { return services.GetLogger(); }

    CCommonServices services;
    CParameters stores;
    IDeviceModelHost& host;
};
