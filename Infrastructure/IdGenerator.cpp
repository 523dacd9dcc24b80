/*
 * Hands out ids from one atomic counter, passing over 0 with a warning when it wraps.
 */
#include "Infrastructure/IdGenerator.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/Logger.h"

#include <atomic>

std::uint32_t CreateId()
{
    // Raised before use, so the first id is 2.
    static std::atomic<std::uint32_t> last = 1;
    if (const std::uint32_t id = ++last)
        return id;
    GetLogger().Log(LogLevel::Warning, {}, FormatSourceLocation(std::source_location::current()), "Id overflow -> 0");
    return CreateId();
}
