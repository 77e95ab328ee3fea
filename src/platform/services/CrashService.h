#pragma once

#include <exception>
#include <string>

// Crash reporting: tells the developers what went wrong on players' devices.
class CrashService {
public:
    virtual ~CrashService() = default;

    virtual void Report(std::string message) = 0;
    void Report(const std::exception& error) { Report(std::string(error.what())); }
};
