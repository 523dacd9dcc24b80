/*
 * Turns the device type, the status, the repository and the registered objects into one byte
 * image, and such an image back into them. Publishing builds the image through CreateImage and
 * WriteDataSet and then asks the frame to save, which later fetches the bytes through Save. The
 * rest shares one grant of the frame's lock among several users here and remembers in m_others
 * whether somebody else has had the data set. m_lock guards both parts; it is not recursive, and
 * it is released before the frame or an object is called, so state read before such a call has to
 * be checked again after it.
 */
#include "Framework/Base/PersistenceManager.h"

#include "Framework/Base/DTMBaseImpl.h"
#include "Framework/Base/UserDialog.h"
#include "Infrastructure/BaseException.h"
#include "Infrastructure/LanguageSupport.h"
#include "Infrastructure/Logger.h"
#include "Platform/Com/Apartment.h"
#include "Platform/System/Thread.h"

#include <algorithm>
#include <utility>

namespace
{
// A data set with a header begins with this string, one without begins with its device type, so
// the first string tells them apart.
constexpr std::string_view identifier = "786733B6-1A38-4008-8279-35199C31106C";

// What a stored data set has besides device type and objects.
enum FormatVersion : std::uint32_t
{
    // The numbers are stored and compared with >=, so a version has all that the lower ones have.
    // A further item needs a higher number and the same place in WriteDataSet and Load.
    WithoutHeader = 0,
    WithDataSetState = 2,
    WithModifiedInDevice = 3,
    WithRepository = 4,
    Current = WithRepository
};

struct Header
{
    std::uint32_t version = WithoutHeader;
    // Stays 0 without a header; Load then counts on one text for each registered object.
    std::uint32_t objectCount = 0;
};

// Leaves the stream at the device type in both cases: behind the header, or back at the start when
// there is none.
Header ReadHeader(const CStreamWrapper& stream)
{
    const std::uint64_t start = stream.GetPosition();
    bool isHeader = false;
    try
    {
        isHeader = stream.ReadString() == identifier;
    }
    catch (const CBaseException&)
    {
        // What begins with something else will fail as an old data set, if it is none.
    }
    if (!isHeader)
    {
        // The attempt has moved the position, even if it ended in an exception.
        stream.SetPosition(start);
        return {};
    }
    Header header;
    header.version = stream.ReadDWORD();
    header.objectCount = stream.ReadDWORD();
    return header;
}

Fdt::DataSetState ToDataSetState(std::uint32_t number)
{
    // A number beyond AllDataLoaded becomes Default instead of an enumerator that does not exist.
    const bool isKnown = number <= static_cast<std::uint32_t>(Fdt::DataSetState::AllDataLoaded);
    return isKnown ? static_cast<Fdt::DataSetState>(number) : Fdt::DataSetState::Default;
}

// Copies the bytes from start up to, but without, end: 16 and 116 give 100 bytes. A shorter copy
// raises StreamError.
std::vector<std::byte> ReadBytes(const Com::Ptr<Com::IStream>& stream, std::uint64_t start, std::uint64_t end)
{
    CStreamWrapper(stream).SetPosition(start);
    const auto size = static_cast<std::uint32_t>(end - start);
    const Com::Ptr<Com::IStream> copy = Com::CreateMemoryStream();
    if (CopyStream(stream, copy, size) != size)
        throw CBaseException(ErrorCode::StreamError);
    return Com::ReadWhole(*copy);
}

// Tells the DTM of the beginning, and however it goes, of the end of a transfer of its data set.
class CTransferEvents
{
public:
    using Event = IDTMBaseCallback::Event;

    // Announces nothing yet, since the owner of the scope knows when the transfer begins. The end
    // is announced even if the scope is left before that.
    CTransferEvents(IDTMBaseCallback& callback, Event end) : m_callback(callback), m_end(end) {}
    ~CTransferEvents() { Announce(m_end); }
    CTransferEvents(const CTransferEvents&) = delete;
    CTransferEvents& operator=(const CTransferEvents&) = delete;

    void Announce(Event event)
    {
        // The destructor comes through here, and an exception that left it would end the program.
        try
        {
            m_callback.Callback_OnDTMEvent(event);
        }
        catch (...)
        {
            LogCurrentException(m_callback.Callback_GetTag());
        }
    }

private:
    IDTMBaseCallback& m_callback;
    const Event m_end;
};
}

void CPersistenceManager::AddPersistentObject(IPersistence& object)
{
    const std::scoped_lock lock(m_lock);
    // Only the pointer is kept, so the object has to live until the list is cleared.
    m_objects.push_back(&object);
}

void CPersistenceManager::ClearPersistentObjects()
{
    const std::scoped_lock lock(m_lock);
    m_objects.clear();
}

// Gives a copy, so that the objects can be called without holding m_lock.
std::vector<IPersistence*> CPersistenceManager::GetObjects() const
{
    const std::scoped_lock lock(m_lock);
    return m_objects;
}

// The device type stays as it was when the data set was made.
bool CPersistenceManager::IsModified() const
{
    const std::vector<IPersistence*> objects = GetObjects();
    return m_dtm.Status().IsModified() || m_repository.IsModified() ||
           std::ranges::any_of(objects, [](const IPersistence* object) { return object->IsModified(); });
}

bool CPersistenceManager::Publish()
{
    // Without a change the present image is kept, and no lock is needed unless it is still
    // unsaved.
    if (IsModified() || IsOutdated())
    {
        if (!HasLock())
            throw CBaseException(ErrorCode::DataSetCannotBeLocked, "Publish was called without having a lock!");
        CreateImage();
    }
    // An image that is still unsaved from an earlier publication is asked for again, though
    // nothing has changed since.
    return !IsDirty() || (HasLock() && m_dtm.Notification().SignalSaveRequest());
}

void CPersistenceManager::CreateImage()
{
    std::uint64_t build = 0;
    {
        // The mark is set before writing. If an object throws, those before it have already lost
        // their modified marks, and only m_isOutdated makes the next Publish build again.
        const std::scoped_lock lock(m_lock);
        build = ++m_lastBuild;
        m_isOutdated = true;
    }
    const Com::Ptr<Com::IStream> stream = WriteDataSet();
    auto image = std::make_shared<const Bytes>(Com::ReadWhole(*stream));
    const std::scoped_lock lock(m_lock);
    m_isDirty = true;
    // The user's consent is used up by this change; from here on the data here count as the valid
    // ones.
    if (m_others == Others::MayBeReplaced)
        m_others = Others::NeverHadIt;
    // A build that began later has seen more.
    if (build < m_imageBuild)
        return;
    // Builds may overlap: if 2 ends before 1, m_imageBuild is 2, and 1 has returned above without
    // touching the image.
    m_image = std::move(image);
    m_imageBuild = build;
    // If build 1 ends while 2 is still being written, m_lastBuild is 2 and the mark stays for 2 to
    // clear.
    if (build == m_lastBuild)
        m_isOutdated = false;
}

// An object that changes while it is written is written again the next time: its mark is taken off before.
Com::Ptr<Com::IStream> CPersistenceManager::WriteDataSet()
{
    // The count and the loop use the same copy, so they agree even if objects are added meanwhile.
    const std::vector<IPersistence*> objects = GetObjects();
    const Com::Ptr<Com::IStream> stream = Com::CreateMemoryStream();
    const CStreamWrapper writer(stream);
    // Load reads in just this order: header, device type, state, device flag, repository, object
    // texts.
    writer.WriteString(identifier);
    writer.WriteDWORD(Current);
    writer.WriteDWORD(static_cast<std::uint32_t>(objects.size()));

    writer.WriteString(m_dtm.DeviceType().WriteToXML());
    m_dtm.Status().ResetModified();
    writer.WriteDWORD(static_cast<std::uint32_t>(m_dtm.Status().GetDataSetState()));
    writer.WriteDWORD(m_dtm.Status().IsModifiedInDevice() ? 1 : 0);
    m_repository.ResetModified();
    m_repository.SaveToStream(writer);
    for (IPersistence* const object : objects)
    {
        object->ResetModified();
        writer.WriteString(object->WriteToXML());
    }
    return stream;
}

bool CPersistenceManager::IsOutdated() const
{
    const std::scoped_lock lock(m_lock);
    // What others have saved is replaced also by a change that makes no difference to what was here.
    return m_isOutdated || m_others == Others::MayBeReplaced;
}

bool CPersistenceManager::IsDirty() const
{
    // The lambda lets go of m_lock before IsModified is called, which takes it again in
    // GetObjects.
    const auto isUnsaved = [&] {
        const std::scoped_lock lock(m_lock);
        return m_isDirty || m_isOutdated;
    };
    return isUnsaved() || IsModified();
}

std::uint32_t CPersistenceManager::GetImageSize() const
{
    // This is the size of the last image, 0 before there is one; changes not yet published do not
    // count.
    const std::scoped_lock lock(m_lock);
    return static_cast<std::uint32_t>(m_image->size());
}

void CPersistenceManager::Save(const Com::Ptr<Com::IStream>& stream, bool clearDirty)
{
    CTransferEvents events(m_dtm.GetCallback(), IDTMBaseCallback::Event::EndExport);
    events.Announce(IDTMBaseCallback::Event::BeginExport);
    if (!stream)
        throw CBaseException(ErrorCode::InvalidArgument, "stream");

    // Sharing the image keeps its bytes alive and unchanged while they are copied without m_lock;
    // a publication meanwhile only puts another pointer into m_image.
    std::shared_ptr<const Bytes> image;
    {
        const std::scoped_lock lock(m_lock);
        image = m_image;
    }
    const auto size = static_cast<std::uint32_t>(image->size());
    if (CopyStream(Com::CreateMemoryStream(*image), stream, size) != size)
        throw CBaseException(ErrorCode::StreamError);

    std::unique_lock lock(m_lock);
    // Remembered before the flag is cleared, since the signal below depends on it.
    const bool wasDirty = m_isDirty;
    // What was published meanwhile is still to be saved.
    const bool isLatest = m_image == image;
    if (clearDirty && isLatest)
        m_isDirty = false;
    // Unlock left the grant standing until the data were saved. With no user left, it goes back
    // now.
    if (m_isGranted && m_users == 0 && isLatest)
        UnlockAtFrame(lock);
    lock.unlock();
    if (wasDirty && clearDirty)
        m_dtm.Notification().SignalParameterChanged();
}

void CPersistenceManager::Load(const Com::Ptr<Com::IStream>& stream)
{
    CTransferEvents events(m_dtm.GetCallback(), IDTMBaseCallback::Event::EndImport);
    const CStreamWrapper reader(stream);
    reader.FindInitialReadPosition();
    // The image begins here, header included, so that Save hands out the same bytes until
    // something is published.
    const std::uint64_t start = reader.GetPosition();
    const Header header = ReadHeader(reader);
    CDeviceType deviceType;
    deviceType.ReadFromXML(reader.ReadString());
    // Has to be asked before the device type is taken over below.
    const bool isFirst = !m_dtm.DeviceType();
    StartDevice(deviceType);
    events.Announce(IDTMBaseCallback::Event::BeginImport);

    // All is read before anything is taken.
    auto state = m_dtm.Status().GetDataSetState();
    // An older data set lacks some of the values; for those the present ones stay.
    bool isModifiedInDevice = m_dtm.Status().IsModifiedInDevice();
    CRepository repository;
    if (header.version >= WithDataSetState)
        state = ToDataSetState(reader.ReadDWORD());
    if (header.version >= WithModifiedInDevice)
        isModifiedInDevice = reader.ReadDWORD() != 0;
    if (header.version >= WithRepository)
        repository.LoadFromStream(reader);
    // Must follow StartDevice, which empties the list before the first data set and calls
    // Callback_InitNew.
    const std::vector<IPersistence*> objects = GetObjects();
    std::vector<std::string> texts(header.version == WithoutHeader ? objects.size() : 0);
    for (std::string& text : texts)
        text = reader.ReadString();
    // All stored texts are read, also those without an object, so that the end of the image is
    // right. With 5 texts and 3 objects the image keeps 5 and the objects take 3; with 3 texts and
    // 5 objects the last two stay as they are.
    for (std::uint32_t left = header.version == WithoutHeader ? 0 : header.objectCount; left > 0; --left)
        texts.push_back(reader.ReadString());
    auto image = std::make_shared<const Bytes>(ReadBytes(stream, start, reader.GetPosition()));

    for (std::size_t index = 0; index < std::min(texts.size(), objects.size()); ++index)
    {
        objects[index]->ReadFromXML(texts[index]);
        objects[index]->ResetModified();
    }
    m_dtm.DeviceType() = deviceType;
    m_dtm.Status().SetDataSetState(state);
    m_dtm.Status().SetIsModifiedInDevice(isModifiedInDevice);
    m_dtm.Status().ResetModified();
    m_repository.Replace(repository);

    const std::scoped_lock lock(m_lock);
    m_image = std::move(image);
    // A new number outdates builds that began before: if 4 is still being written, the loaded
    // image gets 5 and 4 is dropped.
    m_imageBuild = ++m_lastBuild;
    m_isOutdated = false;
    // The first data set comes from storage and is clean. A later one replaces what was here and
    // counts as unsaved.
    m_isDirty = !isFirst;
    if (m_others != Others::HaveIt)
        m_others = Others::NeverHadIt;
}

void CPersistenceManager::StartDevice(CDeviceType& deviceType)
{
    if (!m_dtm.GetCallback().Callback_IsDeviceTypeSupported(deviceType))
        throw CBaseException(ErrorCode::DeviceTypeNotSupported, deviceType.WriteToXML());
    // Once there is a device type, a data set is accepted only if its version information has the
    // same name.
    if (m_dtm.DeviceType())
    {
        if (m_dtm.DeviceType().GetVerInfo_Name() != deviceType.GetVerInfo_Name())
            throw CBaseException(ErrorCode::DeviceTypeNotSupported, deviceType.WriteToXML());
        return;
    }
    ClearPersistentObjects();
    m_dtm.GetCallback().Callback_InitNew(deviceType);
}

bool CPersistenceManager::Lock()
{
    std::unique_lock lock(m_lock);
    if (!AwaitLockChange(lock) || m_others == Others::HaveIt)
        return false;
    // A grant that still waits for saving is used again without asking the frame.
    if (!m_isGranted)
        m_isGranted = TalkToFrame(lock, Talk::Lock);
    // m_lock was free during the talk, so the frame may have reported somebody else by now.
    if (m_isGranted && m_others != Others::HaveIt)
    {
        ++m_users;
        return true;
    }
    // It was taken over at once.
    if (m_isGranted && m_users == 0)
        UnlockAtFrame(lock);
    return false;
}

void CPersistenceManager::Unlock()
{
    std::unique_lock lock(m_lock);
    // With 2 users the first call only counts down to 1. The count is 0 already when ReturnLock
    // came first, and then nothing is left to do.
    if (m_users == 0 || --m_users > 0)
        return;
    // The change has not come about, and their work stays.
    if (m_others == Others::MayBeReplaced)
        m_others = Others::HadIt;
    if (!m_isGranted)
        return;
    // Unsaved data keep the grant if the frame agrees to save; Save then gives it back.
    if (m_isDirty && m_others == Others::NeverHadIt)
    {
        lock.unlock();
        const bool willSave = m_dtm.Notification().SignalSaveRequest();
        lock.lock();
        // During the request a Save may have returned the grant, or a new user may have come who
        // needs it.
        if (willSave || !m_isGranted || m_users > 0)
            return;
    }
    UnlockAtFrame(lock);
}

bool CPersistenceManager::HasLock() const
{
    const std::scoped_lock lock(m_lock);
    return m_users > 0 && m_isGranted && IsOurs();
}

std::string CPersistenceManager::AskToChange()
{
    std::unique_lock lock(m_lock);
    // Without somebody else's work in the way this part is skipped, and HasLock alone decides.
    if (m_others == Others::HadIt && m_users > 0 && m_isGranted)
    {
        // The lock went with the data set.
        UnlockAtFrame(lock);
        if (AwaitLockChange(lock) && !m_isGranted)
            m_isGranted = TalkToFrame(lock, Talk::Lock);
        if (m_others == Others::HadIt && m_isGranted)
        {
            // A takeover during the dialog overwrites this value, which is how the answer is known
            // to be out of date.
            m_others = Others::AreAskedAbout;
            lock.unlock();
            const Fdt::Button answer = CUserDialog(m_dtm.GetContainerServices())
                                           .Ask({.title = GetLanguageText("OFFLINEUI_MSGBOX_TITLE"),
                                                 .text = GetLanguageText("DATA_SET_REPLACE_OTHER")});
            lock.lock();
            // Who has taken it over since then is asked about anew.
            if (m_others == Others::AreAskedAbout)
                m_others = answer == Fdt::Button::Yes ? Others::MayBeReplaced : Others::HadIt;
            // A dialog that failed gives Button::None and counts as a no.
            if (answer != Fdt::Button::Yes)
                return GetLanguageText("DATA_SET_KEEPS_OTHER");
        }
    }
    lock.unlock();
    return HasLock() ? std::string() : GetLanguageText("DATA_SET_IN_USE");
}

bool CPersistenceManager::IsLockAskedHere() const
{
    const std::scoped_lock lock(m_lock);
    // m_lockThread keeps its value after a talk, so it means something only while m_talk is set.
    return m_talk != Talk::None && m_lockThread == System::CurrentThreadId();
}

void CPersistenceManager::ReturnLock()
{
    std::unique_lock lock(m_lock);
    // Users that still exist call Unlock later, which finds 0 and does nothing.
    m_users = 0;
    if (m_isGranted)
        UnlockAtFrame(lock);
}

void CPersistenceManager::SetLockedByFrame(bool isLocked)
{
    const std::scoped_lock lock(m_lock);
    // A frame may tell everybody of an end, also who has just caused it, and perhaps a moment later.
    const bool isOwnEnd = m_talk == Talk::Unlock && Com::IsWithinCallsOf(m_lockChanger);
    if (isLocked)
        m_others = Others::HaveIt;
    else if (m_others == Others::HaveIt || (IsOurs() && !isOwnEnd))
        m_others = Others::HadIt;
}

bool CPersistenceManager::AwaitLockChange(std::unique_lock<std::mutex>& lock)
{
    // Another waiter may have begun its own talk before this one has m_lock again, hence the loop.
    while (m_talk != Talk::None)
    {
        if (Com::IsWithinCallsOf(m_lockChanger))
            return false;
        lock.unlock();
        System::Wait(m_lockChanged, System::forever, System::Serve::Calls);
        lock.lock();
    }
    return true;
}

bool CPersistenceManager::TalkToFrame(std::unique_lock<std::mutex>& lock, Talk talk)
{
    // All this is set before m_lock is released, because the frame may call back within the talk
    // and is recognised by these values. The caller holds m_lock before and after.
    m_talk = talk;
    m_lockChanger = Com::CurrentLogicalThreadId();
    m_lockThread = System::CurrentThreadId();
    m_lockChanged.Clear();
    lock.unlock();
    IContainerServices& frame = m_dtm.GetContainerServices();
    const bool isDone = talk == Talk::Lock ? frame.LockDataSet() : frame.UnlockDataSet();
    lock.lock();
    m_talk = Talk::None;
    m_lockChanged.Set();
    return isDone;
}

// The lock counts as given back even if the frame says no: nothing else can be done about it here.
void CPersistenceManager::UnlockAtFrame(std::unique_lock<std::mutex>& lock)
{
    m_isGranted = false;
    // Read before the talk. A refusal is reported only if nobody else had the data set.
    const bool wasOurs = m_others == Others::NeverHadIt;
    if (TalkToFrame(lock, Talk::Unlock) || !wasOurs)
        return;
    lock.unlock();
    m_dtm.Notification().SignalError(CBaseException(ErrorCode::DataSetCannotBeUnlocked).GetErrorMessage());
    lock.lock();
}
