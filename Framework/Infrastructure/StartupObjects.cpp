#include "Framework/Infrastructure/LanguageSupport.h"
#include "Framework/Infrastructure/Logger.h"
#include "Framework/Infrastructure/Xml/XmlLoader.h"

namespace
{
// The process-wide services. Made together on first use and destroyed in the reverse order, the logger last.
struct StartupObjects
{
    CRingLogger logger;
    CLanguageSupport languageSupport;
    CXMLLoader xmlLoader;
};

StartupObjects& GetStartupObjects()
{
    static StartupObjects objects;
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
