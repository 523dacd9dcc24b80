#pragma once

#include "Frame/ControlWindow.h"

#include <QTimer>
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <vector>

class CConsole;
class CDevice;
class CParentChannel;
class QAbstractButton;
class QMessageBox;

// A device of the plant with its DTM: the real core and controls, and the simulated transmitter on the line.
class PlantDevice
{
public:
    // "KV90" or "3719HART".
    explicit PlantDevice(const std::string& systemTag, const std::string& deviceType = "KV90");
    ~PlantDevice();

    // To a transmitter with these options. A pulled line is noticed soon.
    void Connect(const std::vector<std::string>& options = {});
    // Nothing comes through, until the line is put back.
    void PullLine() const;
    void PutLineBack() const;

    std::unique_ptr<CConsole> console;
    std::unique_ptr<CParentChannel> channel;
    std::unique_ptr<CDevice> device;
    std::unique_ptr<CDeviceWindows> windows;

private:
    void Signal(int signal) const;

    const std::string m_model;
    const std::string m_processFile;
};

// Somebody who works at one of the windows with mouse and keyboard, and sees only what it shows. What is not there in
// time ends the test.
class Engineer
{
public:
    using Milliseconds = std::chrono::milliseconds;

    explicit Engineer(QWidget& window) : m_window(window) {}

    // An entry of the navigation tree; the path tells apart entries of the same name: "Sensor trim/Sensor 1".
    void OpenView(const std::string& path);
    // By its label, once it is there.
    QWidget& Find(const std::string& label);
    bool Sees(const std::string& label);
    std::string Read(const std::string& label);
    // How the state of the value is explained.
    std::string ReadState(const std::string& label);
    // Until the value stands there, up to date.
    void AwaitValue(const std::string& label, const std::string& value);
    // Types the text in place of what stands there, and goes on with Tab.
    void Enter(const std::string& label, const std::string& text);
    void Choose(const std::string& label, const std::string& choice);
    // A button by its text.
    void Press(const std::string& button);
    bool CanPress(const std::string& button);
    // All texts that stand in the view on show.
    std::string ReadPage();

    // Lets the window live until the condition holds.
    void Await(const std::string& what, const std::function<bool()>& condition,
               Milliseconds limit = Milliseconds(20000));
    void Watch(Milliseconds time);
    // What the window shows, as pictures/NAME.png beside the programs' folder.
    void Picture(const std::string& name) const;

private:
    void Activate();
    QAbstractButton* FindButton(const std::string& text) const;

    QWidget& m_window;
};

// Answers the questions that come up in dialogs of their own, as long as it lives.
class Answers
{
public:
    // The buttons, one for each question; after them the first button that a question offers.
    explicit Answers(std::vector<std::string> buttons = {});
    bool HasBeenAsked(const std::string& text) const;

    std::vector<std::string> questions;
    // Where to save what is to be saved.
    std::string file;

private:
    void Look();
    void Press(const QMessageBox& box);

    std::vector<std::string> m_buttons;
    QTimer m_timer;
};

// Counts how often the windows could have reacted.
class Beats
{
public:
    Beats();
    int GetCount() const { return m_count; }

private:
    int m_count = 0;
    QTimer m_timer;
};
