#pragma once

#include "Platform/Fdt/Channel.h"

#include <string>
#include <utility>
#include <vector>

// The DTM's channels: filled by the DTM, read by the frame.
class CChannelDictionary : public Com::Object<Fdt::IFdtChannelCollection, Fdt::IChannelDictionary>
{
public:
    // Empty when there is no such channel.
    Com::Ptr<Fdt::IFdtChannel> Find(std::string_view id) const;

    Com::HRESULT GetItem(Com::VARIANT index, Fdt::IFdtChannel** channel) override;
    Com::HRESULT GetCount(std::int32_t* count) override;
    Com::HRESULT Add(Com::BSTR id, Com::IUnknown* channel) override;
    Com::HRESULT Reset() override;

private:
    std::vector<std::pair<std::string, Com::Ptr<Fdt::IFdtChannel>>> m_channels;
};
