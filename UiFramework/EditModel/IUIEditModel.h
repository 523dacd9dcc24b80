#pragma once

#include "Platform/Com/Unknown.h"

#include <cstdint>
#include <string>

class CUIEventBase;
class ICustomFdtControlFactory;
class ICustomValidatorFactory;
class ITextResource;
class IUIController;

// Stands between a control's window and the core: answers what the user does, shows what the core tells.
class IUIEditModel
{
public:
    virtual ~IUIEditModel() = default;

    // Both are called once, in this order, when the window stands. Views and areas exist until `Detach` has returned.
    virtual void Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                        const std::string& systemTag) = 0;
    // The function of the DTM for which the frame opens the control, as its `FDTFunctionCall`. Comes between the two.
    virtual void SetFunctionCall(const std::string&) {}
    virtual void Start() = 0;
    virtual void Detach() = 0;

    // A notification of the core. None arrives while an event or another notification is handled.
    virtual void UpdateUI(std::int32_t notificationId, const std::string& text) = 0;
    // True when the event was handled.
    virtual bool DispatchEvent(CUIEventBase& event) = 0;

    // For elements and validators that no other control has.
    virtual const ICustomFdtControlFactory* GetCustomControlFactory() const { return nullptr; }
    virtual const ICustomValidatorFactory* GetCustomValidatorFactory() const { return nullptr; }

    // The user wants help. The ids are those of the view and of its help text, 0 when there is none.
    virtual void OnHelpRequest(std::uint32_t, std::uint32_t) {}

    virtual bool IsEditable() const = 0;
    // False: the window stays open. It may ask the user.
    virtual bool CanClose() = 0;
    // The state of a view's values has changed.
    virtual void RefreshViewState(std::uint32_t viewId) = 0;
};
