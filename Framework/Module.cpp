/*
 * Offers one COM class, created through CDTMCore::Create.
 */
#include "Framework/Core/DTMCore.h"
#include "Platform/Com/ServerClass.h"

const Com::ServerClass Com::serverClass = {Fdt::dtmCoreClass, "Kestrane_DTMs.DTMCore", &CDTMCore::Create};
