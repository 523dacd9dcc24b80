#pragma once

#include <QWidget>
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

    void Print(const std::string& functionCall);

    CDevice& m_device;
    std::map<std::string, std::unique_ptr<CWindow>> m_windows; // by the keys of their controls
};

// Shows a control of the DTM in a window until the user closes it. With a file name, writes a picture of what the
// window shows once it has settled, and closes it.
void ShowControl(CDevice& device, ControlKind kind, const std::optional<std::string>& picture);
