#pragma once

#include "UiFramework/Controls/FdtControlBase.h"

#include <optional>

class CIconBox;
class CWrappedText;
class QHBoxLayout;
class QLabel;

// Shows one parameter in a row: its label, an icon that tells how the value stands, the field with the value, the unit.
// Before the first value, and whenever none can be shown, it counts as not available.
class CFdtParameterControl : public CFdtControlBase
{
public:
    void SetFromControlData(const Xml::Node& controlData) final;
    void UpdateReadOnly() override;
    std::string GetStateText() const override;
    int GetSpareLabelWidth() const override;
    void ShortenLabel(int by) override;

protected:
    enum class Kind
    {
        Display,
        Entry // can be modified
    };
    enum class Label
    {
        Beside,
        Above, // as a heading
        None
    };

    CFdtParameterControl(const ControlLayout& layout, IUIController& controller, QWidget* view, Kind kind,
                         Label label = Label::Beside);

    // Takes its place in the row. For the constructor of each kind of control.
    void SetField(QWidget* field);
    QWidget* GetField() const { return m_field; }
    // Puts another one in its place, for a control that has two.
    void ShowField(QWidget* field);

    // Applies what this kind of control alone has. Throws for a value that it cannot show.
    virtual void ApplyValue(const Xml::Node& controlData) = 0;
    virtual void SetFieldEditable(bool) {}
    // What is wrong with the user's entry, and with the value itself; empty when nothing is.
    virtual std::string GetInputError() const { return {}; }
    virtual std::string GetValueError() const { return {}; }
    // The field shows what the user entered, in place of the parameter's value.
    virtual bool HasEntry() const { return false; }

    virtual bool IsEditable() const;
    bool IsAvailable() const { return m_available; }
    virtual void ShowUnit(const std::string& unit);
    // After a change of anything that the state depends on.
    void UpdateDisplay();
    void changeEvent(QEvent* event) override;

private:
    void SetLabel(const std::string& text);
    // Null where there is none.
    QLabel* GetLabel() const;
    void ApplyCommonAttributes(const Xml::Node& controlData);
    // What the field shows is no value that holds.
    bool LacksValue() const;
    ValueState JudgeState(std::string& explanation) const;
    std::string GetStateText(ValueState state) const;
    // A field that cannot be edited looks so and stays readable; a value that holds no longer is pale.
    void UpdateColours();

    Kind m_kind;
    QHBoxLayout* m_row;
    CWrappedText* m_label = nullptr;
    QLabel* m_heading = nullptr;
    CIconBox* m_stateIcon;
    QWidget* m_field = nullptr;
    QLabel* m_unit;

    bool m_available = true;
    bool m_readable = false;
    bool m_enabled = true;
    bool m_modified = false;
    bool m_refreshing = false;
    bool m_awaited = false; // a value that is not available is on its way
    std::optional<std::string> m_semanticError;

    ValueState m_describedState = ValueState::Normal; // which has no text
    std::string m_stateText;
};
