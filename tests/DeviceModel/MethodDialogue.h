#pragma once

#include "DeviceModel/Methods/Method.h"
#include "Platform/System/Clock.h"
#include "Platform/Xml/Xml.h"
#include "tests/DeviceModel/TransmitterModel.h"

#include <deque>
#include <string>
#include <vector>

// A user who answers the pages of a method as soon as they come. Pages that ask for a value take the next answer;
// others get OK, unless the next answer is "cancel: TEXT" and the page shows that text.
struct CMethodUser : CRecordingHost
{
    COperations* operations = nullptr;
    std::deque<std::string> answers;
    std::vector<std::string> pages; // what they said, without the start screen
    std::function<void(const Xml::Document& page)> onPage = [](const Xml::Document&) {};
    bool isAway = false; // answers nothing
    int finished = 0;
    bool isDone = false;

    void NotifyByFunctionId(const std::string& userInterface, Fdt::Notification notification,
                            const std::string& text) override
    {
        if (userInterface != "user")
            return;
        if (notification == Fdt::Notification::MethodFinished)
            ++finished;
        if (notification == Fdt::Notification::MethodDone)
            isDone = finished == 0;
        if (notification == Fdt::Notification::MethodPage)
            Answer(Xml::Document::Parse(text));
    }

    void Answer(const Xml::Document& page)
    {
        const std::string number = page.Select("/MethodPage/@page").Value();
        if (std::exchange(m_page, number) == number)
            return; // only refreshed
        pages.push_back(GetText(page));
        onPage(page);
        if (isAway)
            return;

        const Xml::Node response = page.Select("//Response");
        const Xml::Node value = page.Select("//Response/Value");
        const bool cancels = !answers.empty() && answers.front().starts_with("cancel: ") &&
                             pages.back().find(answers.front().substr(8)) != std::string::npos;
        if (cancels)
            response.SetAttribute("clicked", "cancel");
        else if (response.Attribute("clicked") == "cancel")
            return; // a countdown
        else if (value)
        {
            REQUIRE_MESSAGE(!answers.empty(), pages.back());
            value.SetAttribute("value", answers.front());
        }
        if (cancels || value)
            answers.pop_front();
        CHECK(operations->SetMethodResponse(page.ToXml()));
    }

    static std::string GetText(const Xml::Document& page)
    {
        const Xml::Node list = page.Select("//FdtComboBoxControl/@label");
        const Xml::Node text = page.Select("//ControlData/@label");
        return list ? list.Value() : text.Value();
    }

private:
    std::string m_page;
};

// A device model with its transmitter and a user; nobody waits for delays.
struct CMethodModel
{
    explicit CMethodModel(const std::string& options = {}, const DeviceDescription& description = transmitter)
        : access(options), device(description, access, user)
    {
        const bool is3719 = options.find("--model 3719") != std::string::npos;
        SelectTransmitterModel(device, is3719 ? TransmitterModel::Model3719 : TransmitterModel::Model4927);
        user.operations = &device.GetOperations();
    }

    MethodResult Run(std::string_view method)
    {
        access.requests.clear();
        return device.GetOperations().ExecuteMethodByName(method, "user");
    }

    CVirtualMemory& GetOnlineStore() { return device.GetParameters().GetVirtualMemory(CParameters::online); }

    System::SteeredClock clock;
    CEnglish english;
    CTransmitterAccess access;
    CMethodUser user;
    CHARTDeviceModel device;
};
