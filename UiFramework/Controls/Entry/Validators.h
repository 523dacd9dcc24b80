#pragma once

#include "Platform/Xml/Xml.h"

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

class ITextResource;
class IUIController;

// Judges an entry: each check gives what is wrong with it, or an empty text.
class IValidator
{
public:
    virtual ~IValidator() = default;

    virtual std::string Validate(std::string_view text) const = 0;
    virtual std::string ValidateNumber(std::uint32_t number) const = 0;
};

// Makes the validators that the user interface of one device type alone has.
class ICustomValidatorFactory
{
public:
    virtual ~ICustomValidatorFactory() = default;

    // From the `Validator` element; null when it does not know the type.
    virtual std::unique_ptr<IValidator> CreateValidator(const Xml::Node& validator,
                                                        const ITextResource& texts) const = 0;
};

// From the `Validator` child of a control element or of control data. None when there is no such child, or when it
// cannot be read. The texts must outlive the validator.
std::unique_ptr<IValidator> CreateValidator(const Xml::Node& element, const ITextResource& texts,
                                            const ICustomValidatorFactory* custom = nullptr);
// For a control: with the texts and the own validators of its user interface.
std::unique_ptr<IValidator> CreateValidator(const Xml::Node& element, const IUIController& controller);
// Of numbers with or without a fraction; an empty limit is none.
std::unique_ptr<IValidator> CreateRangeValidator(const std::string& minimum, const std::string& maximum,
                                                 const ITextResource& texts);
