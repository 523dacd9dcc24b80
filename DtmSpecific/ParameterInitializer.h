#pragma once

class CLookupService;
class CVirtualMemory;

// Fills a store with the transmitter's parameters, their relations and the selector of its model. Each failure is
// logged and ends its own part of the work only, so that the device model starts with what there is.
class CParameterInitializer
{
public:
    // Names are registered with the lookup service when there is one.
    explicit CParameterInitializer(CVirtualMemory& store, CLookupService* names = nullptr)
        : m_store(store), m_names(names)
    {
    }

    void Initialize();
    // From now on the user interfaces also hear when a label, a unit, a range or the like of a parameter changes. Only
    // for who asks; a store begins without it.
    void EnableChangeNotification();

private:
    void InitializeParameters();
    void InitializeUnitRelations();
    void InitializeDependencies();
    void InitializeCollections();
    void InitializeIndexArrays();
    void InitializeActions();
    void InitializeModelSelector();

    CVirtualMemory& m_store;
    CLookupService* m_names;
};
