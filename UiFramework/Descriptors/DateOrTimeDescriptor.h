#pragma once

#include "UiFramework/Descriptors/ParameterDescriptor.h"

// A date or a time, split into numbers as its value type asks. What a text does not have the form for stays as it was.
class CDateOrTimeParameterDescriptor final : public CParameterDescriptor
{
public:
    struct Date
    {
        std::int32_t year = 0;
        std::int32_t month = 1;
        std::int32_t day = 1;
    };
    struct Time
    {
        std::int32_t hour = 0;
        std::int32_t minute = 0;
        std::int32_t second = 0;
        std::int32_t milliseconds = 0;
    };

    static bool IsDateOrTime(EValueType type);

    const Date& GetDate() const { return m_date; }
    const Time& GetTime() const { return m_time; }
    // Of a time of day and of a duration: milliseconds and days.
    std::int32_t GetMilliseconds() const { return m_time.milliseconds; }
    std::int32_t GetDays() const { return m_days; }
    std::int64_t GetTimeValue() const { return m_timeValue; }
    // Behind a date and time: day of the week and summer time.
    std::int32_t GetFirstFlag() const { return m_flags[0]; }
    std::int32_t GetSecondFlag() const { return m_flags[1]; }

protected:
    void Read(const Xml::Node& controlData) override;

private:
    void ReadDate();
    void ReadNumberPair();
    void ReadTimeValue();
    void ReadDateAndTime();

    Date m_date;
    Time m_time;
    std::int32_t m_days = 0;
    std::int64_t m_timeValue = 0;
    std::int32_t m_flags[2] = {};
};
