#pragma once

#include "Platform/Com/Bstr.h"
#include "Platform/Com/Unknown.h"

#include <cstdint>

// The interfaces between frame, DTM and controls. Documents pass as XML texts; a VARIANT_BOOL result says whether the
// callee agreed, the HRESULT whether the call worked.
namespace Fdt
{
using Com::BSTR;
using Com::Guid;
using Com::HRESULT;
using Com::IDispatch;
using Com::IUnknown;
using Com::VARIANT_BOOL;
using Com::operator""_guid;
}
