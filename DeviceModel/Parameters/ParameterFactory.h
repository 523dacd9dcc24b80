#pragma once

#include "DeviceModel/Parameters/EnumParameter.h"
#include "DeviceModel/Parameters/NumericParameter.h"
#include "DeviceModel/Parameters/ParameterGroup.h"
#include "DeviceModel/Parameters/StringParameter.h"
#include "DeviceModel/Parameters/VirtualMemory.h"

class CLookupService;

// Fills a store from constant rows. The order of creation is the order of the values in the store's buffers.
class CParameterFactory
{
public:
    // Names are registered with the lookup service when there is one.
    explicit CParameterFactory(CVirtualMemory& store, CLookupService* names = nullptr) : m_store(store), m_names(names)
    {
    }

    // The class follows from the type. The parameter holds its default value, also when that lies outside its ranges.
    CPrimitiveParameter& Create(const ParameterDescription& description);
    CStandardCollectionParameter& CreateStandardCollection(const GroupDescription& description);
    CHARTIndexArray& CreateHARTIndexArray(const GroupDescription& description);

private:
    template <class T>
    T& Add(std::unique_ptr<T> parameter);

    CVirtualMemory& m_store;
    CLookupService* m_names;
};
