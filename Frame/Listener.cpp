/*
 * Registers a view object with the DTM under a key of its own and hands out the notifications that
 * the view queues, oldest first.
 */
#include "Frame/Listener.h"

#include "Frame/Device.h"

#include <utility>

using Com::Bstr;

CListener::CListener(CDevice& device, std::string_view userInterface)
    : m_device(device), m_key("listener " + std::string(userInterface))
{
    Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
    Com::Check(m_device.As<Fdt::IDTMBaseServices>()->RegisterActiveXControl(
        Bstr(userInterface).Get(), Bstr(m_key).Get(), m_view.As<Com::IUnknown>().Get(), Com::VARIANT_FALSE, &ok));
}

CListener::~CListener()
{
    Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
    m_device.As<Fdt::IDTMBaseServices>()->UnregisterActiveXControl(Bstr(m_key).Get(), Com::VARIANT_FALSE, &ok);
}

CListener::News CListener::Take()
{
    // The queue must not be empty here: HasNews() has to be true first.
    News news = std::move(m_view->news.front());
    m_view->news.pop_front();
    return news;
}
