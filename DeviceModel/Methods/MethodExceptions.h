#pragma once

#include <exception>
#include <stdexcept>

// How a method's body ends before its last step. The run catches all of them.

// The user chose Cancel, or nobody is there any more to answer.
class cancel_exception : public std::exception
{
public:
    const char* what() const noexcept override { return "BuiltIn canceled!"; }
};

// The body itself wants its abort methods to run; many successful procedures end so.
class method_abort_exception : public std::exception
{
public:
    const char* what() const noexcept override { return "Method aborted"; }
};

// A built-in gave up: the device is out of reach, or answered with a status that the method does not accept.
class CBuiltInAbortException : public std::runtime_error
{
public:
    using std::runtime_error::runtime_error;
};

// A text refers to a value that does not exist or cannot be read.
class invalid_message_exception : public std::exception
{
public:
    const char* what() const noexcept override { return "Input message is invalid!"; }
};
