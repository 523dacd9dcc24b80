/*
 * Builds parameter objects from constant description rows and hands them to the store. The three
 * creators go through Add, which moves ownership to the store and then registers the name. Callers
 * get a reference, not ownership.
 */
#include "DeviceModel/Parameters/ParameterFactory.h"

#include "DeviceModel/Context/LookupService.h"

template <class T>
T& CParameterFactory::Add(std::unique_ptr<T> parameter)
{
    // Taken before the move, after which the pointer can no longer be used to reach the object.
    T& added = *parameter;
    m_store.AddParameter(std::move(parameter));
    if (m_names && !added.GetName().empty())
        m_names->AddName(added.GetId(), added.GetName());
    return added;
}

CPrimitiveParameter& CParameterFactory::Create(const ParameterDescription& description)
{
    const auto make = [&]() -> std::unique_ptr<CPrimitiveParameter> {
        // The chain relies on the order of DataType: a test takes what lies below its bound and
        // was not taken above, so Enum8 itself fails here and gets the next class.
        if (description.type < DataType::Enum8)
            return std::make_unique<CNumericParameter>(m_store, description);
        if (description.type < DataType::BitEnum8)
            return std::make_unique<CEnumParameter>(m_store, description);
        if (description.type < DataType::PackedAscii)
            return std::make_unique<CBitEnumParameter>(m_store, description);
        if (description.type < DataType::Date)
            return std::make_unique<CStringParameter>(m_store, description);
        return std::make_unique<CDateParameter>(m_store, description);
    };
    CPrimitiveParameter& parameter = Add(make());
    parameter.ApplyDefaultValue();
    return parameter;
}

CStandardCollectionParameter& CParameterFactory::CreateStandardCollection(const GroupDescription& description)
{
    return Add(std::make_unique<CStandardCollectionParameter>(m_store, description));
}

CHARTIndexArray& CParameterFactory::CreateHARTIndexArray(const GroupDescription& description)
{
    return Add(std::make_unique<CHARTIndexArray>(m_store, description));
}
