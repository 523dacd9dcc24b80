#pragma once

#include "OnlineUi/EditModel.h"
#include "UiFramework/Controls/Entry/Validators.h"
#include "UiFramework/Controls/FdtControlBase.h"

// What makes the online control that of the gauge: a dial, a check of locations, and a view for the service.
class CGaugeEditModel final : public OnlineUi::CEditModel,
                              private ICustomFdtControlFactory,
                              private ICustomValidatorFactory
{
public:
    void SetFunctionCall(const std::string& functionCall) override;
    void Start() override;
    const ICustomFdtControlFactory* GetCustomControlFactory() const override { return this; }
    const ICustomValidatorFactory* GetCustomValidatorFactory() const override { return this; }

private:
    CFdtControlBase* CreateControl(const ControlLayout& layout, IUIController& controller,
                                   QWidget* view) const override;
    std::unique_ptr<IValidator> CreateValidator(const Xml::Node& validator, const ITextResource& texts) const override;

    void ShowService();

    bool m_beginsWithService = false;
};
