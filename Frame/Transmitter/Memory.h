#pragma once

#include "Frame/Transmitter/Tables.h"

#include <map>
#include <string>

// The values of all fields, and the way they travel in the data of a command.
class CMemory
{
public:
    CMemory();

    // Names as in a layout; one that the tables don't have throws std::logic_error.
    double& Number(std::string_view name) { return Find(name).number; }
    std::string& Text(std::string_view name) { return Find(name).text; }

    std::string Encode(std::string_view layout);
    // Needs data of the layout's length at least; what a newer master adds behind it is passed over.
    void Decode(std::string_view layout, std::string_view data);
    std::size_t Length(std::string_view layout) { return Encode(layout).size(); }

private:
    struct Value
    {
        const Field* field;
        bool isDifference; // a temperature difference has no zero point
        double number;
        std::string text;
    };

    Value& Find(std::string_view name);
    std::string ToBytes(const Value& value);
    void FromBytes(Value& value, std::string_view bytes);

    std::map<std::string, Value, std::less<>> m_values;
    int m_unit = 0; // of the measured values that follow
};
