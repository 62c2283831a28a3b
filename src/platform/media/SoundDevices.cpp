#include "SoundDevices.h"

SoundDevices& SoundDevices::current() {
    static SoundDevices devices;
    return devices;
}
