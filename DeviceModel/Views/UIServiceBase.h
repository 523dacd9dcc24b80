#pragma once

#include "DeviceModel/Descriptions/ParameterDescriptionBuilder.h"

#include <atomic>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

class CBrandingManager;
class COperations;
class CUserInfo;
struct DeviceContext;

// Answers the user interfaces: what to show, with which values, and what becomes of the user's entries. Requests come
// from several threads; each names the store that it is about (CParameters::offline or CParameters::online) and, where
// rights matter, the user. What fails is thrown, except where an answer says it.
class CUIServiceBase
{
public:
    CUIServiceBase(DeviceContext& context, COperations& operations) : m_context(context), m_operations(operations) {}
    virtual ~CUIServiceBase() = default;
    CUIServiceBase(const CUIServiceBase&) = delete;
    CUIServiceBase& operator=(const CUIServiceBase&) = delete;

    // The whole user interface: its navigation, with the status of each view. `uiId` is the ProgID of its control.
    virtual std::string GetLayoutDescription(const CUserInfo& user, std::string_view uiId,
                                             std::int32_t storeId) const = 0;
    // One view with its controls. A view that doesn't exist, or not for this user, gives a layout without it.
    virtual std::string GetLayoutDescriptionForMenu(const CUserInfo& user, std::string_view uiId, std::int32_t storeId,
                                                    std::uint32_t viewId) const = 0;
    // The status of every view, for a navigation that is shown already.
    virtual std::string GetNavigationDescription(const CUserInfo& user, std::string_view uiId,
                                                 std::int32_t storeId) const = 0;
    // The view of the menu with this name; none when there is no such menu, or not for this user.
    virtual std::optional<std::uint32_t> FindView(const CUserInfo&, std::string_view /*uiId*/,
                                                  std::string_view /*name*/) const
    {
        return std::nullopt;
    }

    // The control data of all controls that a `ListOfControls` names, or of those of one view.
    std::string GetViewData(std::int32_t storeId, std::string_view listOfControls) const;
    std::string GetViewData(const CUserInfo& user, std::string_view uiId, std::int32_t storeId,
                            std::uint32_t viewId) const;
    std::string GetParameterDescription(std::int32_t storeId, std::uint32_t parameterId, ParameterType& type) const;

    // Gives the reason for a refusal, for the user; empty when the value was accepted. Never throws.
    std::string SetEngineeringValue(std::int32_t storeId, std::uint32_t parameterId, std::string_view value);

    // The device methods that parameters ask for before and after they are edited. Failures are logged.
    void ExecutePreEditActions(std::int32_t storeId, std::string_view listOfControls);
    bool ExecutePostEditAction(std::int32_t storeId, std::uint32_t parameterId);

    // From where pictures of the device come; without it views show none.
    void SetBrandingManager(const CBrandingManager& branding) { m_branding = &branding; }
    // How old, in seconds, a value of the device may be before it shows as not available.
    void SetValueAgeLimit(std::uint32_t seconds) { m_valueAgeLimit = seconds; }

protected:
    DeviceContext& m_context;
    COperations& m_operations;
    std::atomic<const CBrandingManager*> m_branding = nullptr;
    std::atomic<std::uint32_t> m_valueAgeLimit = CParameterDescriptionBuilder::defaultValueAgeLimit;
};
