#pragma once

#include "DeviceModel/Parameters/ParameterBase.h"

// Names a picture that the user interface shows.
class CImageParameter : public CParameterBase
{
public:
    CImageParameter(CVirtualMemory& store, std::uint32_t id, std::string_view name, std::string_view imagePath)
        : CParameterBase(store, Kind::Image, id, name), m_imagePath(imagePath)
    {
    }

    // The key of the path.
    std::string_view GetImagePath() const { return m_imagePath; }

private:
    std::string_view m_imagePath;
};
