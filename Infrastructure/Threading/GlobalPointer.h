#pragma once

#include "Infrastructure/BaseException.h"
#include "Platform/Com/InterfaceTable.h"

#include <atomic>

// Holds an interface for the use of every thread: each gets one that it may call.
template <class Interface>
class CGlobalPointer
{
public:
    CGlobalPointer() = default;
    explicit CGlobalPointer(const Com::Ptr<Interface>& object) { Set(object); }
    CGlobalPointer(const CGlobalPointer&) = delete;
    CGlobalPointer& operator=(const CGlobalPointer&) = delete;
    ~CGlobalPointer() { Reset(); }

    // From the thread that got the interface. An empty pointer empties this one.
    void Set(const Com::Ptr<Interface>& object)
    {
        std::uint32_t cookie = 0;
        if (object && Com::Failed(Com::RegisterInterfaceInGlobal(object.Get(), Interface::Iid, &cookie)))
            throw CBaseException(ErrorCode::InterfaceTableRegistrationFailed);
        Replace(cookie);
    }
    void Reset() { Replace(0); }

    // Empty when nothing is held, or when its thread has ended.
    Com::Ptr<Interface> Get() const
    {
        void* result = nullptr;
        const std::uint32_t cookie = m_cookie;
        if (cookie == 0 || Com::Failed(Com::GetInterfaceFromGlobal(cookie, Interface::Iid, &result)))
            return nullptr;
        return Com::Ptr<Interface>::Adopt(static_cast<Interface*>(result));
    }

private:
    void Replace(std::uint32_t cookie)
    {
        if (const std::uint32_t old = m_cookie.exchange(cookie))
            Com::RevokeInterfaceFromGlobal(old);
    }

    std::atomic<std::uint32_t> m_cookie = 0;
};
