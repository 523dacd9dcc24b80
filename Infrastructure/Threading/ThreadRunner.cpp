#include "Infrastructure/Threading/ThreadRunner.h"

#include "Infrastructure/BaseException.h"
#include "Platform/Com/Apartment.h"

#include <system_error>

System::Thread RunThread(std::function<void()> body)
try
{
    return System::Thread([body = std::move(body), module = std::make_shared<Com::ModuleLock>()] {
        try
        {
            const Com::Apartment apartment;
            Com::MarkAsWorker();
            body();
        }
        catch (...)
        {
            LogCurrentException();
        }
    });
}
catch (const std::system_error& error)
{
    throw CBaseException(ErrorCode::ThreadCreationFailed, std::string("cannot start a thread: ") + error.what());
}
