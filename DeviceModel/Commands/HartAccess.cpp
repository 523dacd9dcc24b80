/*
 * Obtains the channel or throws; after a throw the destructor does not run, so nothing is
 * released.
 */
#include "DeviceModel/Commands/HartAccess.h"

#include "Infrastructure/BaseException.h"

CAutoHARTAccessRelease::CAutoHARTAccessRelease(IHartAccess& access, std::chrono::milliseconds timeout)
    : m_access(access)
{
    if (!access.ObtainOwnership(timeout))
        throw CBaseException("Timeout on Device Access object occured.");
}
