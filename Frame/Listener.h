#pragma once

#include "Platform/Com/Variant.h"
#include "Platform/Fdt/Controls.h"

#include <cstdint>
#include <deque>
#include <string>
#include <string_view>

class CDevice;

// Hears what a DTM tells its user interfaces, without being one.
class CListener
{
public:
    struct News
    {
        Fdt::Notification notification;
        std::string text;
    };

    // In the place of the user interface with this id.
    CListener(CDevice& device, std::string_view userInterface);
    ~CListener();
    CListener(const CListener&) = delete;
    CListener& operator=(const CListener&) = delete;

    bool HasNews() const { return !m_view->news.empty(); }
    News Take();

private:
    struct CView final : Com::Object<Fdt::IUpdateUI>
    {
        Com::HRESULT UpdateUI(std::int32_t notificationId, Com::VARIANT text) override
        {
            news.push_back({static_cast<Fdt::Notification>(notificationId), Com::Variant(text).ToText()});
            return Com::S_OK;
        }

        std::deque<News> news;
    };

    CDevice& m_device;
    const std::string m_key;
    Com::Ptr<CView> m_view = Com::Make<CView>();
};
