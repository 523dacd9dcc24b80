/*
 * Describes the module's COM class: its identifier, its name, the function that creates
 * CTransmitterDTM and two categories.
 */
#include "DtmSpecific/TransmitterDTM.h"
#include "Platform/Com/ServerClass.h"

namespace
{
constexpr Com::Guid categories[] = {Fdt::dtmCategory, Fdt::deviceDtmCategory};
}

const Com::ServerClass Com::serverClass = {Fdt::dtmCoreClass, "Kestrane_DTMs.DTMCore",
                                           &CDTMCore::Create<CTransmitterDTM>, categories};
