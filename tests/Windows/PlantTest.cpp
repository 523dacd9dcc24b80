/*
 * Runs whole working days of a plant against the real core, controls and a simulated transmitter,
 * through the windows alone wherever possible. Each test builds its PlantDevice, connects it if
 * the line is needed, and lets one or more Engineers work at the offline window for the project or
 * the online window for the device. Questions appear in modal dialogs, so an Answers object must
 * exist before the step that raises one. Values arrive later than the clicks, so most checks wait
 * for them.
 */
#include "Frame/Device.h"
#include "tests/TemporaryFolder.h"
#include "tests/Windows/Engineer.h"

#include <QApplication>
#include <QComboBox>
#include <doctest/doctest.h>

using std::chrono::milliseconds;

// The whole system as its user sees it: core, controls and a simulated transmitter.

TEST_CASE("a new project is planned, written to the device, and read back")
{
    for (const std::string model : {"KV90", "3719HART"})
    {
        CAPTURE(model);
        PlantDevice plant("TT-100", model);
        Engineer planner(plant.windows->Open(ControlKind::Offline));
        planner.OpenView("Sensor 1");
        // Needed before the next choice, which asks for consent. Without named buttons it takes
        // the first one offered.
        Answers answers;
        planner.Choose("Sensor 1 type", "RTD type 73");
        // A change of the first sensor's type can take away the second sensor, and the user must
        // be told which values go with it.
        planner.Await("what else changes", [&] { return answers.HasBeenAsked("Sensor 2 type: RTD type 12 → None"); });
        planner.Choose("Sensor 1 number of wires", "4 wires");
        planner.Enter("Sensor 1 damping", "2.5");
        planner.OpenView("Range");
        planner.Enter("Upper range value", "150");
        planner.OpenView("Current output");
        planner.Enter("Upper output limit", "21");
        // A copy taken before Apply; a difference from it is the sign that the project was saved.
        const CDtmSite::Data before = plant.device->GetSite().GetStoredData();
        planner.Press("Apply");
        planner.Await("the changes in the project", [&] { return plant.device->GetSite().GetStoredData() != before; });

        // Connected only now: planning has to work without a device on the line.
        plant.Connect();
        REQUIRE(plant.device->Download() == CDevice::Transfer::Done);
        // Reads back what the download has just written, so the window then shows values that have
        // been through the transmitter: 21 returns as 21.00.
        REQUIRE(plant.device->Upload() == CDevice::Transfer::Done);
        CHECK(planner.Read("Upper output limit") == "21.00");
        planner.Press("Cancel");

        Engineer operatorAtDevice(plant.windows->Open(ControlKind::Online));
        // The online window shows what is in the device, an independent check of the values typed
        // offline.
        operatorAtDevice.OpenView("Setup/Sensor 1");
        operatorAtDevice.AwaitValue("Sensor 1 damping", "2.50");
        CHECK(operatorAtDevice.Read("Sensor 1 type") == "RTD type 73");
        CHECK(operatorAtDevice.Read("Sensor 1 number of wires") == "4 wires");
        operatorAtDevice.OpenView("Setup/Range");
        operatorAtDevice.AwaitValue("Upper range value", "150.000");

        const TemporaryFolder folder;
        // Set before Print, because Answers types it into the file dialog while that is open.
        answers.file = folder.path / "TT-100.html";
        operatorAtDevice.Press("Print");
        operatorAtDevice.Await("the printed page", [&] { return System::ReadFile(answers.file).has_value(); });
        CHECK(System::ReadFile(answers.file)->find("RTD type 73") != std::string::npos);
    }
}

TEST_CASE("a plant is watched and adjusted, also while the line is pulled")
{
    PlantDevice plant("TT-100");
    plant.Connect();
    Engineer engineer(plant.windows->Open(ControlKind::Online));
    engineer.OpenView("Setup/Sensor 1");
    engineer.AwaitValue("Sensor 1 damping", "1.00");
    engineer.Enter("Sensor 1 damping", "3.5");
    // The same number in the device's format, with its state cleared, shows that the entry went
    // through and isn't just the typed text.
    engineer.AwaitValue("Sensor 1 damping", "3.50");

    engineer.OpenView("Setup/Current output");
    engineer.Press("Loop test");
    engineer.Press("OK"); // begin
    engineer.Press("OK"); // the loop is out of control
    engineer.Choose("Select the loop current.", "20 mA");
    engineer.Press("OK");
    // Pulling the line makes sense only once the current is held, with the method in the middle of
    // its work.
    engineer.Await("the loop current", [&] { return engineer.ReadPage().find("held at 20.000") != std::string::npos; });
    plant.PullLine();
    const Beats inMethod;
    engineer.Press("Cancel");
    // The cancelled method can't reach the device during this second. The counter could get to
    // 200; more than 20 shows that the window goes on reacting.
    engineer.Watch(milliseconds(1000));
    CHECK(inMethod.GetCount() > 20);
    plant.PutLineBack();
    // The method still has its closing message to show, which it can do once the line is back.
    engineer.Press("OK"); // the loop may be controlled again
    engineer.Await("the end of the loop test", [&] { return engineer.CanPress("Loop test"); });
    // A measured value moves in its last digits, so only the beginning is compared.
    engineer.Await("the measured loop current", [&] { return engineer.Read("Loop current").starts_with("6.5"); });

    plant.PullLine();
    const Beats inView;
    // The view is opened with the line already pulled, so its values have to be marked as missing
    // instead of looking measured.
    engineer.OpenView("Setup/Sensor 1");
    engineer.Await("a value that is not available",
                   [&] { return engineer.ReadState("Sensor 1 type") == "Value is not available!"; });
    CHECK(inView.GetCount() > 20);
    plant.PutLineBack();
    // Going to another view and back makes the first one ask for its values again. The 3.50 from
    // before the interruption must still be there.
    engineer.OpenView("Setup/Range");
    engineer.OpenView("Setup/Sensor 1");
    engineer.AwaitValue("Sensor 1 damping", "3.50");
}

TEST_CASE("two windows on one device and one on another work side by side, and a locked project can only be read")
{
    PlantDevice first("TT-100");
    PlantDevice second("TT-200", "3719HART");
    first.Connect();
    second.Connect();
    Engineer atDevice(first.windows->Open(ControlKind::Online));
    Engineer atProject(first.windows->Open(ControlKind::Offline));
    Engineer atOther(second.windows->Open(ControlKind::Online));
    atDevice.OpenView("Setup/Sensor 1");
    atProject.OpenView("Sensor 1");
    atOther.OpenView("Setup/Sensor 1");
    // The same field gets 4 in the device and 9 in the project, and nothing on the other device.
    // Each window must keep to its own: 4.00, 9.00 and the untouched 1.00.
    atDevice.Enter("Sensor 1 damping", "4");
    atProject.Enter("Sensor 1 damping", "9");
    atDevice.AwaitValue("Sensor 1 damping", "4.00");
    atOther.AwaitValue("Sensor 1 damping", "1.00");

    // One answer for each CloseAll below: the first is called off, the second throws the unsaved 9
    // away.
    Answers answers({"Cancel", "No"});
    first.windows->CloseAll();
    // Cancel ends the closing, so no second question follows and the edit in the project window is
    // still there.
    CHECK(answers.questions.size() == 1);
    CHECK(first.windows->IsAnyOpen());
    CHECK(atProject.Read("Sensor 1 damping") == "9.00");
    first.windows->CloseAll();
    CHECK_FALSE(first.windows->IsAnyOpen());

    Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
    // Takes the lock directly at the site, before the window opens, so that the window finds the
    // data set already taken.
    first.device->GetSite().LockDataSet(nullptr, &ok); // somebody else
    Engineer reader(first.windows->Open(ControlKind::Offline));
    reader.OpenView("Sensor 1");
    // Neither number has reached the project: the 4 went to the device and the 9 was discarded.
    reader.AwaitValue("Sensor 1 damping", "0.00");
    CHECK(reader.Sees("Data set locked"));
    CHECK_FALSE(reader.CanPress("Apply"));
}

TEST_CASE("a data set that somebody else takes over is not changed, and the window says why")
{
    PlantDevice plant("TT-100");
    Engineer planner(plant.windows->Open(ControlKind::Offline));
    planner.OpenView("Sensor 1");
    planner.Enter("Sensor 1 damping", "5");
    // Through this interface the frame tells the DTM about locks of others, here while an edit is
    // already waiting in the window.
    const auto frame = plant.device->As<Fdt::IFdtEvents>();
    frame->OnLockDataSet(nullptr, nullptr);
    planner.Await("the news", [&] { return planner.Sees("Data set locked"); });
    const Answers answers;
    planner.Press("Apply");
    // Can be checked without waiting: the dialog is answered inside the click on Apply, which
    // returns afterwards.
    CHECK(answers.HasBeenAsked("Somebody else has the data set."));
    planner.Picture("taken-over");
    // The refused Apply must not cost the user the typed value.
    CHECK(planner.Read("Sensor 1 damping") == "5.00");

    Com::VARIANT_BOOL ignored = Com::VARIANT_FALSE;
    frame->OnUnlockDataSet(nullptr, nullptr, &ignored);
    planner.Await("the news", [&] { return planner.Sees("Data set"); });
    planner.Press("Apply");
    // With the lock given back Apply is possible again, but it first asks, since the other user
    // may have saved something in between.
    CHECK(answers.HasBeenAsked("Replace what was saved there"));
    planner.Picture("given-back");
}

TEST_CASE("a unit that waits for its value can be changed back, also after a look at another view")
{
    PlantDevice plant("TT-100");
    plant.Connect();
    Engineer engineer(plant.windows->Open(ControlKind::Online));
    engineer.OpenView("Burst message 1");
    engineer.AwaitValue("Burst 1 trigger level", "10.00");
    engineer.Choose("Burst 1 trigger unit", "mA");
    // A level in the old unit means nothing in the new one, so it is blanked until the user enters
    // another.
    engineer.Await("the lost level", [&] { return engineer.Read("Burst 1 trigger level") == "-/-"; });
    // The half-finished change has to survive while a different view takes the place of this one.
    engineer.OpenView("Setup/Range");
    engineer.AwaitValue("Upper range value", "150.000");
    engineer.OpenView("Burst message 1");
    engineer.Choose("Burst 1 trigger unit", "°C");
    // With the old unit back, the level that belongs to it returns without being typed again.
    engineer.AwaitValue("Burst 1 trigger level", "10.00");
}

TEST_CASE("another device, a silent, a busy and a protected one are told to the user, and nothing looks measured")
{
    const auto isNotAvailable = [](Engineer& engineer) {
        // Sees comes first: ReadState waits for a missing field and would end the test instead of
        // answering no.
        return engineer.Sees("Loop current") && engineer.ReadState("Loop current") == "Value is not available!";
    };
    {
        // The block ends this plant with its transmitter before the next one is built with the
        // same tag.
        PlantDevice plant("TT-100");
        // Comes after the model that PlantDevice passes itself, so a 3719HART answers where a KV90
        // was planned.
        plant.Connect({"--model", "3719"});
        const Answers answers;
        Engineer engineer(plant.windows->Open(ControlKind::Online));
        engineer.Await("the message",
                       [&] { return answers.HasBeenAsked("The connected device is a 3719HART, not a KV90."); });
        engineer.Await("a value that is not available", [&] { return isNotAvailable(engineer); });
    }
    {
        PlantDevice plant("TT-100");
        plant.Connect();
        // Pulled before the window opens, so that its very first contact fails.
        plant.PullLine();
        const Answers answers;
        Engineer engineer(plant.windows->Open(ControlKind::Online));
        engineer.Await("the message", [&] { return answers.HasBeenAsked("no connection"); });
        engineer.OpenView("Setup/Current output");
        engineer.Await("a value that is not available", [&] { return isNotAvailable(engineer); });
        // Leaves time for a repeated message to come up. The count at the end of the block shows
        // that the user was told once, not at each failed try.
        engineer.Watch(milliseconds(2000));
        plant.PutLineBack();
        engineer.OpenView("Setup/Sensor 1");
        engineer.AwaitValue("Sensor 1 damping", "1.00");
        CHECK(answers.questions.size() == 1);
    }

    PlantDevice plant("TT-100");
    plant.Connect({"--busy", "30"});
    const Answers answers;
    Engineer engineer(plant.windows->Open(ControlKind::Online));
    engineer.Await("the values of a device that was busy",
                   [&] { return engineer.Sees("The values match the device"); });
    // The user has been told once by the time the values are there.
    CHECK(answers.questions.size() == 1);
    engineer.OpenView("Write protection");
    engineer.Press("Switch write protection on");
    engineer.Press("OK"); // begin
    engineer.Press("OK"); // without a password
    engineer.Press("OK"); // it is on
    engineer.OpenView("Setup/Sensor 1");
    engineer.AwaitValue("Sensor 1 damping", "1.00");
    engineer.Enter("Sensor 1 damping", "7");
    // The device refuses the 7. The user learns why, and the field goes back to 1.00, the value
    // that the device still has.
    engineer.Await("the message", [&] { return answers.HasBeenAsked("write-protected"); });
    engineer.AwaitValue("Sensor 1 damping", "1.00");
}

TEST_CASE("a window that is closed in the middle of a loop test leaves no loop current held")
{
    const TemporaryFolder folder;
    const std::string log = (folder.path / "log").string();
    {
        PlantDevice plant("TT-100");
        plant.Connect({"--log", log});
        // For the question that closing raises while the method is still running.
        const Answers answers({"Yes"});
        QWidget& window = plant.windows->Open(ControlKind::Online);
        Engineer engineer(window);
        engineer.OpenView("Diagnostics and service");
        engineer.Press("Loop test");
        engineer.Press("OK"); // begin
        engineer.Press("OK"); // the loop is in manual
        engineer.Press("OK"); // 4 mA
        engineer.Await("the loop current",
                       [&] { return engineer.ReadPage().find("The loop current is held") != std::string::npos; });
        // True means that the window accepted the closing and didn't put it off until after the
        // method.
        CHECK(window.close());
    }
    // The request that gives the loop free must stand in the log. A log that can't be read counts
    // as empty, so the check fails instead of the test crashing.
    CHECK(System::ReadFile(log).value_or("").find("40 00000000\n") != std::string::npos);
}

TEST_CASE("a frame that lets go of a device closes its windows, and an edit that the user then applies is kept")
{
    PlantDevice plant("TT-100");
    Engineer planner(plant.windows->Open(ControlKind::Offline));
    planner.OpenView("Range");
    // Typed but not applied, so the project doesn't have it yet when the frame lets go.
    planner.Enter("Upper range value", "77");
    const Answers answers({"Yes"});
    const CDtmSite& site = plant.device->GetSite();
    // A copy, so that it stays as it was when the site stores the edit.
    const CDtmSite::Data before = site.GetStoredData();
    Com::VARIANT_BOOL ok = Com::VARIANT_FALSE;
    CHECK(plant.device->As<Fdt::IDtm>()->PrepareToRelease(&ok) == Com::S_OK);
    CHECK(ok == Com::VARIANT_TRUE);
    // A good answer from PrepareToRelease means that the release has begun; the site reports its
    // end separately, so this is waited for before anything is checked.
    planner.Await("the release", [&] { return site.IsPreparedToRelease(); });
    CHECK(answers.questions.size() == 1);
    CHECK_FALSE(plant.windows->IsAnyOpen());
    // The Yes to the one question has saved the edit on the way out.
    CHECK(site.GetStoredData() != before);
}

TEST_CASE("a question that comes while a list is open closes it, and belongs to the window")
{
    PlantDevice plant("TT-100");
    QWidget& window = plant.windows->Open(ControlKind::Offline);
    Engineer engineer(window);
    engineer.OpenView("Sensor 1");
    // The cast to a reference throws if the field is no list. The list is opened directly, because
    // Choose would also close it again.
    dynamic_cast<QComboBox&>(engineer.Find("Sensor 1 type")).showPopup();
    REQUIRE(QApplication::activePopupWidget());

    const QWidget* parent = nullptr;
    // Has to be queued before UserDialog, which doesn't return while its dialog is open. The
    // dialog's own event loop runs this and closes it; otherwise the test would hang.
    QTimer::singleShot(0, [&parent] {
        QWidget* const question = QApplication::activeModalWidget();
        REQUIRE(question);
        CHECK(question->windowTitle().startsWith("KV90"));
        // Kept for later, since the dialog itself may be gone once UserDialog has returned.
        parent = question->parentWidget();
        question->close();
    });
    const Com::Bstr message("<FDT><FDTUserMessage title='Title' messageButtons='buttonsOk'/></FDT>");
    Com::Bstr answer;
    plant.device->GetSite().UserDialog(nullptr, message.Get(), answer.Receive());
    // Belonging to the device's window keeps the question in front of it, even though an open list
    // had the input before.
    CHECK(parent == &window);
    CHECK_FALSE(QApplication::activePopupWidget());
}
