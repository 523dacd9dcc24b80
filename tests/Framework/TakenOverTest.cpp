/*
 * Plays a frame in which somebody else locks the data set, may save it, and unlocks it again. The
 * DTM must not save over that work unless its user agrees in a dialog, and the tests give the
 * answer through `onDialog`. Whether a save took place shows in the events "save request" and
 * "saved", so events are taken away before a part that checks them. Further tests cover transfers
 * and writes whose result can't be kept in the project.
 */
#include "tests/Framework/Plant.h"

// Several people work at one project, and the frame tells who has the data set.

using DTMFixture::Lines;
using Action = Fdt::EditSessionAction;

namespace
{
void TakeOver(const Plant& plant)
{
    plant.dtm->OnLockDataSet(nullptr, nullptr);
}

void GiveBack(const Plant& plant)
{
    Com::VARIANT_BOOL ignored = Com::VARIANT_FALSE;
    plant.dtm->OnUnlockDataSet(nullptr, nullptr, &ignored);
}

// Connected to its device, and somebody else has saved since.
struct ReplacedPlant : Plant
{
    ReplacedPlant()
    {
        CreateNew();
        // The data set is saved before the others take it, so there is something they can have
        // replaced. The events of all this are dropped, and a test sees only its own.
        frame->Save();
        Connect();
        TakeOver(*this);
        GiveBack(*this);
        frame->TakeEvents();
    }
};
}

TEST_SUITE_BEGIN("Framework");

TEST_CASE("what somebody else has is neither changed nor saved, and afterwards only when the user says so")
{
    Plant plant;
    plant.CreateNew();
    plant.frame->Save();
    std::string answer = "nobutton";
    // The answer is captured by reference, so a later assignment changes what the next dialog
    // returns.
    plant.frame->onDialog = [&](const std::string&) { return Pressed(answer); };
    CHECK(plant.Ok([&](auto* ok) { return plant.dtm->LockDataSet(ok); }));
    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "MINE") == "");
    const auto isPending = [&] { return plant.dtm->GetStore(CParameters::offline).IsModified(); };
    const auto apply = [&] { return plant.Manage(Plant::offline, Action::ApplyChanges); };

    TakeOver(plant);
    plant.frame->TakeEvents();
    CHECK_FALSE(apply());
    CHECK_FALSE(apply());
    CHECK(plant.frame->errors == Lines(2, GetLanguageText("DATA_SET_IN_USE")));
    GiveBack(plant);
    // The data set is free again, so now it is the user's "nobutton" that stops the change, with a
    // message of its own. The entry stays pending and can be applied later.
    CHECK_FALSE(apply());
    CHECK(plant.frame->errors.back() == GetLanguageText("DATA_SET_KEEPS_OTHER"));
    CHECK(isPending());
    CHECK_FALSE(plant.HasHeard("save request"));
    answer = "buttonYes";
    CHECK(apply());
    CHECK_FALSE(isPending());
    CHECK(plant.HasHeard("saved"));
    CHECK(plant.dtm->IsDirty() == Com::S_FALSE);

    // What is here replaces the other work, too, where the entry changes nothing of it.
    TakeOver(plant);
    GiveBack(plant);
    plant.frame->TakeEvents();
    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "MINE") == "");
    CHECK(apply());
    CHECK(plant.HasHeard("saved"));
}

TEST_CASE("a change that fails replaces nobody's work, though the user agreed to it")
{
    ReplacedPlant plant;
    int questions = 0;
    plant.frame->onDialog = [&](const std::string&) {
        ++questions;
        return Pressed("buttonYes");
    };
    // Cancelling at the first progress makes the upload fail after the user has already agreed.
    plant.frame->onProgress = [&] { plant.Cancel("t"); };
    CHECK(plant.Upload("t"));
    CHECK(plant.WaitFor("upload t 0"));
    plant.frame->onProgress = {};
    plant.Settle();
    CHECK_FALSE(plant.HasHeard("save request"));
    CHECK(plant.Upload("u"));
    CHECK(plant.WaitFor("upload u -1"));
    CHECK(plant.HasHeard("saved"));
    // One question for each upload: the consent given for the failed one does not hold for the
    // next.
    CHECK(questions == 2);
}

TEST_CASE("who had the data set before this DTM was opened is known by the end of his lock")
{
    Plant plant;
    plant.CreateNew();
    plant.frame->Save();
    int questions = 0;
    std::string answer = "nobutton";
    plant.frame->onDialog = [&](const std::string&) {
        ++questions;
        // Only the end of a lock is told here, without its beginning. That does not count as newer
        // work, so "FIVE" is still saved after a yes.
        GiveBack(plant); // told late
        return Pressed(answer);
    };
    const auto apply = [&](std::string_view value) {
        CHECK(plant.Edit(Plant::offline, Parameter::descriptor, value) == "");
        return plant.Manage(Plant::offline, Action::ApplyChanges);
    };
    // A lock that was refused and then is granted is no more than that, and a frame may tell all of each end.
    plant.frame->grantsLock = false;
    CHECK_FALSE(apply("ONE"));
    plant.frame->grantsLock = true;
    // This tells the DTM of the end of its own lock once more, and that must not be taken for
    // somebody else's.
    plant.frame->onUnlock = [&] { GiveBack(plant); };
    CHECK(apply("TWO"));
    CHECK(apply("THREE"));
    CHECK(questions == 0);

    // Now the DTM has no lock that could have ended, so the news must be about another person's,
    // and "FOUR" leads to the first question.
    GiveBack(plant);
    CHECK_FALSE(apply("FOUR"));
    answer = "buttonYes";
    CHECK(apply("FIVE"));
    CHECK(questions == 2);
}

TEST_CASE("while the user is asked whether to replace other work, no transfer begins, and newer work is not replaced")
{
    ReplacedPlant plant;
    int questions = 0;
    plant.frame->onDialog = [&](const std::string&) {
        if (++questions == 1)
        {
            CHECK_FALSE(plant.Upload("t"));
            CHECK_FALSE(plant.Download("t"));
            // Somebody saves while the question is open. The yes was meant for the older work, so
            // this attempt fails and the next one has to ask again.
            TakeOver(plant);
            GiveBack(plant);
        }
        return Pressed("buttonYes");
    };
    CHECK(plant.Edit(Plant::offline, Parameter::descriptor, "MINE") == "");
    CHECK_FALSE(plant.Manage(Plant::offline, Action::ApplyChanges));
    CHECK_FALSE(plant.HasHeard("save request"));
    CHECK(plant.Manage(Plant::offline, Action::ApplyChanges));
    CHECK(questions == 2);
    CHECK(plant.HasHeard("saved"));
}

TEST_CASE("a transfer that can't be kept leaves the data set as it was, and says why")
{
    // It is declared before the plant, so it outlives the DTM that is given it below.
    DTMFixture::CValue unwritable;
    unwritable.ResetModified();
    Plant plant;
    plant.CreateNew();
    plant.frame->Save();
    plant.Connect();
    plant.dtm->Device().GetPersistenceService().AddAdditionalData(unwritable, "Unwritable");
    const auto state = plant.dtm->GetStatus().GetDataSetState();
    for (const bool isUpload : {true, false})
    {
        CAPTURE(isUpload);
        plant.frame->errors.clear();
        // The data set is lost only once the transfer is running, so it can begin but its result
        // can't be kept.
        plant.frame->onProgress = [&] { TakeOver(plant); };
        CHECK((isUpload ? plant.Upload("t") : plant.Download("t")));
        CHECK(plant.WaitFor(isUpload ? "upload t 0" : "download t 0"));
        plant.frame->onProgress = {};
        // However often progress is reported, the reason is told once.
        CHECK(std::ranges::count(plant.frame->errors, GetLanguageText("DATA_SET_TAKEN_OVER")) == 1);
        CHECK(plant.GetValue(Plant::offline, Parameter::descriptor) == "");
        CHECK(plant.dtm->GetStatus().GetDataSetState() == state);
        GiveBack(plant);
        // The first round begins before anybody else had the data set. After it there is other
        // work to replace, so the later transfers need a yes.
        plant.frame->onDialog = [&](const std::string&) { return Pressed("buttonYes"); };
    }
    // Here nobody else has the data set; it is the additional data that makes the upload fail.
    unwritable.isBroken = true;
    CHECK(plant.Upload("unwritable"));
    CHECK(plant.WaitFor("upload unwritable 0"));
    unwritable.isBroken = false;
}

TEST_CASE("what the project lacks makes the DTM dirty until it is saved, and is told at the end")
{
    Plant plant;
    plant.CreateNew();
    plant.frame->Save();
    plant.Connect();
    plant.frame->TakeEvents();
    // Without the lock the value reaches the device but can't be saved in the project.
    plant.frame->grantsLock = false;
    const auto write = [&](std::uint32_t id, std::string_view value) {
        CHECK(plant.Edit(Plant::online, id, value) == "");
        CHECK(plant.Write(id));
        plant.Settle();
        plant.Settle(); // it was published by a request of its own
    };
    write(Parameter::tag, "NEW");
    CHECK(plant.GetTag() == "NEW");
    // IsDirty answers S_OK for yes and S_FALSE for no.
    CHECK(plant.dtm->IsDirty() == Com::S_OK);
    // The frame can read it all the same.
    CHECK(plant.HasHeard("parameter changed"));
    CHECK_FALSE(plant.HasHeard("saved"));
    plant.frame->grantsLock = true;
    // This save leaves nothing open, not even from the write before.
    write(Parameter::tag, "NEWER");
    CHECK(plant.dtm->IsDirty() == Com::S_FALSE);
    plant.frame->grantsLock = false;
    write(Parameter::tag, "NEWEST");
    plant.Release();
    // "NEWEST" was never saved, so the last message at the release has to name it.
    CHECK(plant.frame->errors.back().find("NEWEST") != std::string::npos);
}
