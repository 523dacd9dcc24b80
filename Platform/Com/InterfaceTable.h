#pragma once

#include "Platform/Com/Unknown.h"

namespace Com
{
// Passes interfaces between threads. What is fetched in another apartment than the object's is a proxy, which any
// thread may use and release. Only interfaces with a proxy class (Platform/Fdt/Proxies.cpp) can cross. The table holds
// a reference until the cookie, never 0, is revoked.
HRESULT RegisterInterfaceInGlobal(IUnknown* object, const Guid& iid, std::uint32_t* cookie);
HRESULT GetInterfaceFromGlobal(std::uint32_t cookie, const Guid& iid, void** result);
HRESULT RevokeInterfaceFromGlobal(std::uint32_t cookie);
}
