/*
 * Checks how data sets are read, kept and published by a test DTM and its CPersistenceManager,
 * against a frame that records its events. Stored writes the older formats field by field, Load
 * and Project::Open feed them in, and SaveCopy shows what the DTM would store now. Publishing
 * needs the frame's lock, so the order is lock, publish, unlock, while the frame may save later or
 * never. The last case does this from three threads at once.
 */
#include "tests/Framework/DTMFixture.h"

#include "Infrastructure/Threading/ThreadRunner.h"
#include "Platform/Com/Apartment.h"

#include <doctest/doctest.h>

using namespace DTMFixture;

namespace
{
using Bytes = std::vector<std::byte>;

// A stored data set of an older format, or with other content.
Bytes Stored(std::uint32_t version, std::string_view deviceType, const Lines& objects)
{
    const Com::Ptr<Com::IStream> stream = Com::CreateMemoryStream();
    const CStreamWrapper writer(stream);
    // Version 0 has no header and begins with the device type. Later ones put the marker, the
    // version and the number of objects before it.
    if (version > 0)
    {
        writer.WriteString("786733B6-1A38-4008-8279-35199C31106C");
        writer.WriteDWORD(version);
        writer.WriteDWORD(static_cast<std::uint32_t>(objects.size()));
    }
    writer.WriteString(DeviceType(deviceType));
    // Versions 2, 3 and 4 each added one number: version 1 writes none here, version 3 writes 1,
    // 1, and versions 4 and 5 both write 1, 1, 0.
    for (std::uint32_t number = 2; number <= std::min(version, 4U); ++number)
        writer.WriteDWORD(number == 4 ? 0 : 1); // data-set state, modified in device, no named values
    for (const std::string& object : objects)
        writer.WriteString(object);
    return Com::ReadWhole(*stream);
}

bool Load(CTestDTM& dtm, const Bytes& stored)
{
    return dtm.Load(Com::CreateMemoryStream(stored).Get()) == Com::S_OK;
}
}

TEST_SUITE_BEGIN("Framework");

TEST_CASE("data sets of all formats are read, and stay as they are until something is published")
{
    for (std::uint32_t version = 0; version <= 5; ++version)
    {
        CAPTURE(version);
        const Bytes stored = Stored(version, "B", {"T", "V"});
        Project project;
        REQUIRE(project.Open(stored));
        CHECK(project.dtm->tag.GetValue() == "T");
        CHECK(project.dtm->value.text == "V");
        // What a format doesn't contain yet gets its default: the state is stored from version 2
        // on, the change in the device from version 3 on.
        CHECK(project.dtm->GetStatus().GetDataSetState() ==
              (version >= 2 ? Fdt::DataSetState::ValidModified : Fdt::DataSetState::Default));
        CHECK(project.dtm->GetStatus().IsModifiedInDevice() == (version >= 3));
        // Loading alone converts nothing: an old data set is given back byte by byte in its old
        // format.
        CHECK(project.SaveCopy() == stored);
    }
}

TEST_CASE("a truncated or foreign data set is refused, and the right one can still be loaded")
{
    const Bytes good = Stored(4, "A", {"T", "V"});
    Project project;
    CTestDTM& dtm = *project.dtm;
    // Tries each length from 0 to one byte short of the whole. It is the same DTM throughout, so a
    // failed load must leave it ready for the next.
    for (std::size_t size = 0; size < good.size(); ++size)
    {
        CAPTURE(size);
        CHECK_FALSE(Load(dtm, Bytes(good.begin(), good.begin() + static_cast<std::ptrdiff_t>(size))));
    }
    CHECK_FALSE(Load(dtm, Bytes(1000, std::byte{0xFF})));
    CHECK_FALSE(Load(dtm, Stored(4, "C", {"T", "V"})));
    // Fails at the second object, when the first has already been read.
    CHECK_FALSE(Load(dtm, Stored(4, "A", {"T", "bad"})));
    CHECK(dtm.Load(nullptr) == Com::E_FAIL);
    CHECK(dtm.GetStatus().GetState() == FdtState::Up);
    CHECK(dtm.GetPersistenceManager().GetImageSize() == 0);
    CHECK(project.Open(good));
    CHECK(dtm.value.text == "V");
    CHECK(project.SaveCopy() == good);
}

TEST_CASE("what can't be written leaves the last published data set, and the DTM dirty")
{
    Project project;
    REQUIRE(project.CreateNew());
    CTestDTM& dtm = *project.dtm;
    project.frame->Save();
    const Bytes before = project.frame->stored;
    dtm.value.Set("new");
    dtm.value.isBroken = true;
    dtm.LockPublishUnlockSequence();
    CHECK(project.SaveCopy() == before);
    CHECK(dtm.IsDirty() == Com::S_OK);
    // The lock is given back although publishing failed, otherwise the frame would stay blocked.
    CHECK_FALSE(project.frame->isLocked);
    dtm.value.isBroken = false;
    dtm.LockPublishUnlockSequence();
    CHECK(project.frame->stored != before);
    CHECK(dtm.IsDirty() == Com::S_FALSE);
    // Without the lock nothing is published, but what is missing is remembered.
    dtm.value.Set("unlocked");
    CHECK_THROWS_AS(dtm.GetPersistenceManager().Publish(), CBaseException);
    // The frame saves the last published data set, which lacks "unlocked", so the DTM has to stay
    // dirty.
    project.frame->Save();
    CHECK(dtm.IsDirty() == Com::S_OK);
}

TEST_CASE("the frame's lock is held while someone needs it, and until it has saved")
{
    Project project;
    REQUIRE(project.CreateNew());
    CPersistenceManager& manager = project.dtm->GetPersistenceManager();
    project.frame->saves = CFrame::Saves::Later;
    // Holders are counted: the second Lock asks the frame for nothing, and only the last Unlock
    // requests a save. The frame's lock then remains until it has saved, so a new holder finds it
    // still there and there is no second "lock" event.
    CHECK(manager.Lock());
    CHECK(manager.Lock());
    manager.Unlock();
    manager.Unlock();
    CHECK(manager.Lock()); // still there
    manager.Unlock();
    CHECK(project.frame->TakeEvents() == Lines{"lock", "save request", "save request"});
    project.frame->Save();
    CHECK(project.frame->TakeEvents() == Lines{"unlock", "parameter changed", "saved"});
    // One Unlock too many has no effect and doesn't reach the frame.
    manager.Unlock();
    CHECK(project.frame->events.empty());

    // A frame may take a copy, and count the data set as unsaved.
    project.dtm->value.Set("new");
    project.dtm->LockPublishUnlockSequence();
    CHECK_FALSE(project.SaveCopy().empty());
    CHECK(project.frame->TakeEvents() == Lines{"lock", "save request", "save request", "unlock"});
    CHECK(manager.IsDirty());

    // When no save will come there is nothing to wait for, so the lock is given back at once.
    project.frame->saves = CFrame::Saves::Never;
    CHECK(manager.Lock());
    manager.Unlock();
    CHECK(project.frame->TakeEvents() == Lines{"lock", "save request", "unlock"});
    // The frame calls back while it is still granting the lock. This inner request is refused, the
    // outer one succeeds.
    project.frame->onLock = [&] { CHECK_FALSE(manager.Lock()); };
    CHECK(manager.Lock());
    project.frame->isLocked = false; // someone else has taken it away
    project.frame->grantsLock = false;
    manager.SetLockedByFrame(true);
    // The Lock above was not undone, so a holder is still counted, but without the frame's lock
    // that isn't enough.
    CHECK_FALSE(manager.HasLock());
}

TEST_SUITE_BEGIN("threads");

TEST_CASE("frame and workers change and publish the data set side by side")
{
    const Com::Apartment apartment;
    Project project;
    REQUIRE(project.CreateNew());
    CTestDTM& dtm = *project.dtm;
    constexpr int rounds = 50;
    const auto work = [&] {
        for (int round = 0; round < rounds; ++round)
        {
            const CDataSetLock lock(dtm.GetPersistenceManager());
            // Done even if the lock wasn't granted, so a round may leave a value that is not
            // published yet.
            dtm.tag.SetValue(std::to_string(System::CurrentThreadId() + static_cast<unsigned>(round)));
            if (lock)
                dtm.GetPersistenceManager().Publish();
        }
    };
    const System::Thread first = RunThread(work);
    const System::Thread second = RunThread(work);
    work();
    // Serves calls while waiting, so that a worker that needs this thread isn't stuck until the
    // time runs out.
    CHECK(first.Join(std::chrono::seconds(60), System::Serve::Calls));
    CHECK(second.Join(std::chrono::seconds(60), System::Serve::Calls));
    // Publishes what rounds without a lock have left, so that the stored tag can be compared with
    // the current one.
    dtm.LockPublishUnlockSequence();
    CHECK_FALSE(project.frame->isLocked);
    CHECK(dtm.IsDirty() == Com::S_FALSE);
    Project reopened;
    REQUIRE(reopened.Open(project.frame->stored));
    CHECK(reopened.dtm->tag.GetValue() == dtm.tag.GetValue());
}
