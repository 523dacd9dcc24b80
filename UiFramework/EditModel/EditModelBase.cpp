/*
 * Holds the controller, the texts and the core's base services for the edit models, and answers
 * from them whether values may be edited and what the status area shows.
 */
#include "UiFramework/EditModel/EditModelBase.h"

#include "UiFramework/Areas/IStatusArea.h"
#include "UiFramework/Basics/Drafts.h"
#include "UiFramework/Basics/IUIController.h"
#include "UiFramework/Views/IApplicationView.h"

#include <algorithm>

void CEditModelBase::Attach(IUIController& controller, ITextResource& textProvider, const Com::Ptr<Com::IUnknown>& dtm,
                            const std::string& systemTag)
{
    m_controller = &controller;
    m_textProvider = &textProvider;
    m_baseServices = dtm.As<Fdt::IDTMBaseServices>();
    m_systemTag = systemTag;
}

void CEditModelBase::Detach()
{
    // The controller and the texts stay reachable; only the empty pointer shows that the control
    // is closed.
    m_baseServices.Reset();
}

bool CEditModelBase::IsEditable() const
{
    return m_controller->GetUserLevel() != "observer" && m_controller->IsDataSetLocked();
}

void CEditModelBase::RefreshViewState(std::uint32_t)
{
    // Also of those that are closed.
    const bool hasProblem = !m_controller->GetDrafts(noView).GetViewsWithProblems().empty();
    // Rejected drafts count as invalid from the start; the open views can only make it worse, as
    // `std::max` relies on the order of `ValueState`.
    ValueState worst = hasProblem ? ValueState::Invalid : ValueState::Normal;
    for (const auto& [id, view] : m_controller->GetViews())
        worst = std::max(worst, view->GetState());
    m_controller->GetStatusArea().SetValueState(worst);
}
