#pragma once

#include <QWidget>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>

class CDevice;

enum class ControlKind
{
    Online,
    Offline
};

// The windows that show one device, each with a control of its DTM in it, and the questions that the DTM asks
// meanwhile. They need a QApplication whose event loop serves the apartment.
class CDeviceWindows : public QObject
{
public:
    explicit CDeviceWindows(CDevice& device);
    ~CDeviceWindows() override;
    CDeviceWindows(const CDeviceWindows&) = delete;
    CDeviceWindows& operator=(const CDeviceWindows&) = delete;

    // The window stays until the user and the control agree to close it.
    QWidget& Open(ControlKind kind);
    bool IsAnyOpen() const;
    void CloseAll();

private:
    class CWindow;

    // The parent of a dialog. A list that is open just then would not live as long.
    QWidget* GetParent() const;
    void ShowName();
    void Print(const std::string& functionCall);

    CDevice& m_device;
    std::string m_name;                                        // of the device, for titles
    std::map<std::string, std::unique_ptr<CWindow>> m_windows; // by the keys of their controls
};

// Shows a control of the DTM in a window until the user closes it, and answers whether all that it shows was read. With
// a file name, writes a picture of what the window shows once that is so, and closes it; `isLineInUse` tells whether
// the device has been asked for anything since the last call. Throws, and leaves the file alone, when the DTM had to
// tell the user of an error. When the display goes, `onLostDisplay` has the last word: the program ends with it.
bool ShowControl(CDevice& device, ControlKind kind, const std::optional<std::string>& picture,
                 const std::function<bool()>& isLineInUse, const std::function<void()>& onLostDisplay);
