#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"
#include "Infrastructure/Xml/XmlLoader.h"

namespace
{
// The process-wide services.
struct StartupObjects
{
    CRingLogger logger;
    CLanguageSupport languageSupport;
    CXMLLoader xmlLoader;
};

StartupObjects& GetStartupObjects()
{
    // Never destroyed: threads may still log while the process ends.
    static auto& objects = *new StartupObjects;
    return objects;
}
}

CRingLogger& GetLogger()
{
    return GetStartupObjects().logger;
}

CLanguageSupport& GetLanguageSupport()
{
    return GetStartupObjects().languageSupport;
}

CXMLLoader& GetXMLLoader()
{
    return GetStartupObjects().xmlLoader;
}
