#pragma once

#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "engine/device/Device.h"
#include "game/Engine.h"

namespace game {

// The device description that is sent with a login.
struct DeviceData {
    std::string model, system;  // as the device reports them
    Device::Kind kind = Device::Kind::UNKNOWN;
    float inches = 0;  // the diagonal of the screen

    static DeviceData Own();
    Table ToTable() const;

    std::string GetDeviceName() const;  // the commercial name of the model
    std::string_view GetDeviceType() const;
    std::string_view GetOperatingSystem() const;
    std::string GetOperatingSystemVersion() const;
    bool IsTablet() const { return inches > 6; }
};

}  // namespace game
