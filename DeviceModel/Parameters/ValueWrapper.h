#pragma once

#include "DeviceModel/Parameters/ParameterDescription.h"

#include <cstdint>
#include <span>

class CBinaryBuffer;
class CVirtualMemory;

// A parameter's value inside the buffers of its store. The store keeps a stored value and, while an edit session is
// open, a working value beside it: typed access goes to the working value, raw bytes to the stored one.
class CValueWrapper
{
public:
    // Places the value, all zero, at the end of the store's buffers.
    CValueWrapper(CVirtualMemory& store, const ParameterDescription& description);

    std::uint32_t GetSize() const { return m_size; }

    // The stored bytes, valid until the store's buffers change.
    std::span<const std::uint8_t> GetRawData() const;
    // Sets the stored and the working value; announces nothing. Any other number of bytes than the size is refused.
    void SetRawData(std::span<const std::uint8_t> bytes);

    std::span<const std::uint8_t> GetWorkingData() const;
    // An edit: does nothing for an equal value, else tells the store.
    void SetWorkingData(std::span<const std::uint8_t> bytes);

    // A getter widens and never narrows: asked for a type that cannot hold every value of this one, it throws.
    std::int8_t GetInt8() const { return Get<std::int8_t>(); }
    std::int16_t GetInt16() const { return Get<std::int16_t>(); }
    std::int32_t GetInt32() const { return Get<std::int32_t>(); }
    std::uint8_t GetUInt8() const { return Get<std::uint8_t>(); }
    std::uint16_t GetUInt16() const { return Get<std::uint16_t>(); }
    std::uint32_t GetUInt32() const { return Get<std::uint32_t>(); }
    float GetFloat() const;
    double GetDouble() const;

    // An edit. A number that the value's type cannot hold throws and changes nothing.
    void SetInteger(std::int64_t value);
    void SetDouble(double value);
    void SetInt8(std::int8_t value) { SetInteger(value); }
    void SetInt16(std::int16_t value) { SetInteger(value); }
    void SetInt32(std::int32_t value) { SetInteger(value); }
    void SetUInt8(std::uint8_t value) { SetInteger(value); }
    void SetUInt16(std::uint16_t value) { SetInteger(value); }
    void SetUInt32(std::uint32_t value) { SetInteger(value); }
    void SetFloat(float value) { SetDouble(value); }

    bool IsEqual(const CValueWrapper& other) const;
    // True unless the working value differs from the stored one.
    bool IsUnmodified() const;
    // Stored := working.
    void CommitValue();
    // Working := stored.
    void RevertValue();
    // Puts zeros in the value's place in a copy of the store's buffer.
    void Erase(CBinaryBuffer& copy) const;

private:
    template <class T>
    T Get() const
    {
        return static_cast<T>(GetInteger(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    }
    std::int64_t GetInteger(std::int64_t lowest, std::int64_t highest) const;
    void SetBits(std::uint64_t bits);

    CVirtualMemory& m_store;
    std::uint32_t m_parameterId;
    std::uint32_t m_offset;
    std::uint32_t m_size;
    DataType m_type;
};

// The numbers that a type can hold.
NumericRange GetTypeRange(DataType type);
