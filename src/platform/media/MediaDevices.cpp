#include "MediaDevices.h"

MediaDevices& MediaDevices::current() {
    static MediaDevices devices;
    return devices;
}
