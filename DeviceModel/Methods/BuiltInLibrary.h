#pragma once

#include "DeviceModel/Methods/MethodEnvironment.h"
#include "DeviceModel/Methods/Readings.h"
#include "DeviceModel/Parameters/ReferenceStep.h"
#include "DeviceModel/Parameters/VirtualMemory.h"

#include <cstdint>
#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

class CMethodPage;

// What the body of a method can ask of the user, and do with the values of its store. Texts are keys of the language
// file; where a text shows values, %{0} is the first of the given parameters and %{name} a local variable of the
// method. Every page throws cancel_exception when the user cancels.
class CBuiltInLibraryBase
{
public:
    using Parameters = std::vector<std::uint32_t>;

    // What ends the method's work with the device, and how every text begins, such as why an abort method runs.
    CBuiltInLibraryBase(const CMethodEnvironment& environment, const MethodDescription& method, CVirtualMemory& store,
                        std::stop_token stop, std::string notice = {});
    CBuiltInLibraryBase(const CBuiltInLibraryBase&) = delete;
    CBuiltInLibraryBase& operator=(const CBuiltInLibraryBase&) = delete;

    void Acknowledge(std::string_view key, const Parameters& shown = {});
    // What the user must know at a method's end, whether he looks at its pages or not: then the frame tells it.
    void Inform(std::string_view key);
    // The page stays while the method goes on; Cancel ends the method at its next pause.
    void PutMessage(std::string_view key, const Parameters& shown = {});
    // The user enters the parameter's value: again, with the reason, until it is accepted.
    void GetDevVarValue(std::string_view key, std::uint32_t parameterId, const Parameters& shown = {});
    // The number of the chosen option. The options are one text, with semicolons between them.
    std::uint32_t SelectFromList(std::string_view key, std::string_view optionsKey, const Parameters& shown = {});
    // A page of the method's own making, with an OK button.
    Xml::Document Ask(const CMethodPage& page);
    // Counts the seconds down.
    void Delay(int seconds, std::string_view key, const Parameters& shown = {});
    // The reading comes from the device, again and again; what else is shown stands behind it, and is known already.
    void DisplayDynamics(std::string_view key, const Parameters& reading, const Parameters& known = {});
    std::uint32_t SelectFromListAndDisplayDynamics(std::string_view key, std::string_view optionsKey,
                                                   const Parameters& reading);
    // The last page stays meanwhile.
    void Pause(System::Milliseconds duration);
    // Tells the frame, which also reaches a user whose page is closed.
    void SignalError(std::string_view key);
    // Nobody looks at the pages any more. The abort methods still run.
    bool IsRunCancelled() const { return m_environment.session.IsCancelled(); }
    // Shows a ready text and waits for OK.
    void ShowStatus(std::string_view text);
    // What the method is for, before it begins.
    void ShowStartScreen();

    // The parameter to which a path leads through arrays and collections. Throws when it leads nowhere.
    std::uint32_t Resolve(std::uint32_t startId, std::initializer_list<CReferenceStep> path) const;
    // For what a command will carry besides the user's entries: the store's own values may never have been read. To be
    // done before the entries, which other values of the same answers would replace. What comes with one answer is
    // asked for once.
    void ReadFromDevice(const Parameters& parameterIds);
    double GetValue(std::uint32_t parameterId) const;
    // Throws when the parameter cannot hold the value, so that no other value is ever sent.
    void ValueAssign(std::uint32_t parameterId, double value);
    void ValueAssign(std::uint32_t parameterId, std::string_view text);
    // Both parameters must be of one type and length.
    void VarAssign(std::uint32_t destinationId, std::uint32_t sourceId);
    void SetLocalVariable(std::string_view name, double value);

protected:
    const CMethodEnvironment& GetEnvironment() const { return m_environment; }
    CVirtualMemory& GetStore() const { return m_store; }
    CReadings& GetReadings() { return m_readings; }
    const std::stop_token& GetStop() const { return m_stop; }

private:
    std::string GetText(std::string_view key, const Parameters& shown) const;
    std::string GetShownValue(std::string_view selector, const Parameters& shown) const;
    std::string GetCaption() const;
    void ShowMessage(std::string_view text);
    std::uint32_t GetChoice(const Xml::Document& answer) const;

    const CMethodEnvironment& m_environment;
    const MethodDescription& m_method;
    CVirtualMemory& m_store;
    CMethodVariableVM m_localVariables;
    CReadings m_readings;
    std::stop_token m_stop;
    std::string m_notice;
};
