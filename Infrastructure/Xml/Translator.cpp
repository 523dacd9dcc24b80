#include "Infrastructure/Xml/Translator.h"

#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"

void CTranslator::TranslateAttributeValues(const Xml::Node& node)
{
    if (!node)
        throw CBaseException(ErrorCode::InvalidArgument);
    for (const Xml::Node& attribute : node.SelectAll("//@*"))
    {
        const std::string value = attribute.Value();
        if (value.size() >= 2 && value.starts_with('{') && value.ends_with('}'))
            attribute.SetValue(GetLanguageText(value.substr(1, value.size() - 2)));
    }
}
