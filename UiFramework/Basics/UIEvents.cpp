/*
 * Hands each event to the callback operation made for its concrete type, so that code holding only
 * a `CUIEventBase` still reaches the right receiver without a cast. The event goes by reference: a
 * `Reject` or `SetAllowed` made in the callback can be read by the raiser once `Accept` returns.
 */
#include "UiFramework/Basics/UIEvents.h"

bool CTextDataSetEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnTextDataSetEvent(*this);
}

bool CGenericSetEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnGenericSetEvent(*this);
}

bool CBitEnumSetEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnBitEnumSetEvent(*this);
}

bool CComboBoxSetEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnComboBoxSetEvent(*this);
}

bool COptionSetEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnOptionSetEvent(*this);
}

bool CActionEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnActionEvent(*this);
}

bool CViewRequestEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnViewRequestEvent(*this);
}

bool CViewActivatedEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnViewActivatedEvent(*this);
}

bool CStatusAreaEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnStatusAreaEvent(*this);
}

// A callback that does not override this operation returns false and leaves the change allowed.
bool CViewChangingEvent::Accept(IUIEventCallback& callback)
{
    return callback.OnViewChangingEvent(*this);
}
