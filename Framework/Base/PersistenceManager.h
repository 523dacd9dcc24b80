#pragma once

#include "Infrastructure/Persistence.h"
#include "Infrastructure/Storage/Repository.h"
#include "Platform/Com/Guid.h"
#include "Platform/System/Wait.h"

#include <cstddef>
#include <memory>
#include <mutex>
#include <vector>

class CDTMBaseImpl;
class CDeviceType;
class IContainerServices;

// Keeps the data set as the frame stores it. Users of the DTM change the persistent objects; what they are to find
// again is published, which takes over all objects into an image. The frame saves the image, whatever has changed
// since.
//
// The frame's lock on the data set is held as long as someone here needs it, and until published data are saved.
// Somebody else may take the data set over all the same, and the frame tells so. Then it is his: nothing is changed or
// saved here, and afterwards only when the user wants it, since what he saved would be lost. While the frame is called
// no lock of this class is held.
class CPersistenceManager
{
public:
    explicit CPersistenceManager(CDTMBaseImpl& dtm) : m_dtm(dtm) {}
    CPersistenceManager(const CPersistenceManager&) = delete;
    CPersistenceManager& operator=(const CPersistenceManager&) = delete;

    // Their order is that of their texts in the stored data set. They are written on whichever thread publishes.
    void AddPersistentObject(IPersistence& object);
    void ClearPersistentObjects();
    // Further values that are stored with the data set.
    CRepository& GetRepository() { return m_repository; }

    // Takes over what has changed and asks the frame to save it; false when it won't. Changes that must not be saved
    // now raise ErrorCode::DataSetCannotBeLocked, and an object that can't be written its own error; the image then
    // stays as it was, and what it lacks is published the next time.
    bool Publish();
    // The same for a new data set, or a change that is complete, without telling the frame.
    void CreateImage();

    // Whether anything has not been saved, be it published or not.
    bool IsDirty() const;
    std::uint32_t GetImageSize() const;
    void Save(const Com::Ptr<Com::IStream>& stream, bool clearDirty);
    // All or nothing, as far as the objects can say no.
    void Load(const Com::Ptr<Com::IStream>& stream);

    // Each `Lock` that answers true needs its `Unlock`. The frame is asked for the first and told of the last.
    bool Lock();
    void Unlock();
    // Whether the data set may be changed and saved now.
    bool HasLock() const;
    // Asked under a lock, before anything is changed. Gives the reason for a no, and nothing for a yes. Somebody else's
    // work is replaced when the user says so.
    std::string AskToChange();
    // Whether the caller is called by the frame while this thread asks it for the lock, or gives it back.
    bool IsLockAskedHere() const;
    // Gives the lock back, whoever held it: the DTM is released.
    void ReturnLock();
    // Somebody else has the data set, or has had it until now: of who began before this DTM the frame tells the end
    // alone.
    void SetLockedByFrame(bool isLocked);

private:
    enum class Others
    {
        NeverHadIt, // since it was loaded, or since the user was asked
        HaveIt,
        HadIt,
        AreAskedAbout, // the user is, whether to replace what they have saved
        MayBeReplaced  // he has said so, for the change that is under way
    };

    // What the frame is being asked about its lock.
    enum class Talk
    {
        None,
        Lock,
        Unlock
    };

    using Bytes = std::vector<std::byte>;

    // Under the lock.
    bool IsOurs() const { return m_others == Others::NeverHadIt || m_others == Others::MayBeReplaced; }
    std::vector<IPersistence*> GetObjects() const;
    bool IsModified() const;
    bool IsOutdated() const;
    Com::Ptr<Com::IStream> WriteDataSet();
    // Before its first data set is read. Raises ErrorCode::DeviceTypeNotSupported.
    void StartDevice(CDeviceType& deviceType);

    // One conversation with the frame about its lock at a time; who comes meanwhile waits, and serves the frame's
    // calls. False for who is called within the conversation, and could only wait for itself.
    bool AwaitLockChange(std::unique_lock<std::mutex>& lock);
    bool TalkToFrame(std::unique_lock<std::mutex>& lock, Talk talk);
    void UnlockAtFrame(std::unique_lock<std::mutex>& lock);

    CDTMBaseImpl& m_dtm;
    CRepository m_repository;

    mutable std::mutex m_lock;
    std::vector<IPersistence*> m_objects;
    std::shared_ptr<const Bytes> m_image = std::make_shared<Bytes>();
    std::uint64_t m_lastBuild = 0;  // the number of the latest build that has begun
    std::uint64_t m_imageBuild = 0; // the number of the one that made the image
    bool m_isOutdated = false;      // a change is missing in the image because its publication failed
    bool m_isDirty = true;

    unsigned m_users = 0;
    bool m_isGranted = false; // by the frame; without users until it has saved
    Others m_others = Others::NeverHadIt;
    Talk m_talk = Talk::None;
    Com::Guid m_lockChanger;
    std::uint32_t m_lockThread = 0;
    System::Event m_lockChanged;
};

// Holds the data-set lock for its scope, if the frame grants it.
class CDataSetLock
{
public:
    explicit CDataSetLock(CPersistenceManager& manager) : m_manager(manager), m_isLocked(manager.Lock()) {}
    ~CDataSetLock()
    {
        if (m_isLocked)
            m_manager.Unlock();
    }
    CDataSetLock(const CDataSetLock&) = delete;
    CDataSetLock& operator=(const CDataSetLock&) = delete;

    explicit operator bool() const { return m_isLocked; }

private:
    CPersistenceManager& m_manager;
    const bool m_isLocked;
};
