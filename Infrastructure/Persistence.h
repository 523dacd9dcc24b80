#pragma once

#include <string>

// Something whose state is stored as one text of the DTM's data set.
class IPersistence
{
public:
    virtual ~IPersistence() = default;

    virtual void ReadFromXML(const std::string& xml) = 0;
    virtual std::string WriteToXML() const = 0;
    // Whether it changed since it was last read or reset.
    virtual bool IsModified() const = 0;
    virtual void ResetModified() = 0;
};
