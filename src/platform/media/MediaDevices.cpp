#include "MediaDevices.h"

#include "GStreamer.h"

namespace {

bool isDefault(const DevicePointer& device) {
    auto* const properties = gst.device_get_properties(device.get());
    gboolean value = false;
    gst.structure_get_boolean(properties, "is-default", &value);
    gst.structure_free(properties);
    return value;
}

} // namespace

MediaDevices& MediaDevices::current() {
    static MediaDevices devices;
    return devices;
}

Microphone findMicrophone() {
    Microphone found;
    for (const auto& device : devicesOf("pulsedeviceprovider")) {
        // What the loudspeakers play can be recorded, too: without a microphone that would be the default.
        if (!gst.device_has_classes(device.get(), "Audio/Source") ||
            propertyOf(device, "device.class") == "monitor" || (!found.name.isEmpty() && !isDefault(device)))
            continue;
        const ElementPointer source(
            static_cast<GstElement*>(gst.object_ref_sink(gst.device_create_element(device.get(), nullptr))));
        char* name = nullptr;
        g_object_get(source.get(), "device", &name, nullptr);
        found = {.name = name, .isDefault = isDefault(device)};
        g_free(name);
        if (found.isDefault)
            break;
    }
    if (found.name.isEmpty())
        throw MediaFailure(QStringLiteral("There is no microphone."));
    return found;
}
