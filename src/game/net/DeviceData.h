#pragma once

#include <string>
#include <string_view>

#include "engine/data/Table.h"
#include "engine/device/Device.h"
#include "game/Engine.h"

namespace game {

// The device description that is sent with a login.
struct DeviceData {
    std::string model, system;  // as the machine itself names them
    Device::Kind kind = Device::Kind::UNKNOWN;
    float inches = 0;  // of the screen, from corner to corner

    static DeviceData Own();
    Table ToTable() const;

    std::string GetDeviceName() const;  // as shops call the model
    std::string_view GetDeviceType() const;
    std::string_view GetOperatingSystem() const;
    std::string GetOperatingSystemVersion() const;
    bool IsTablet() const { return inches > 6; }
};

}  // namespace game
