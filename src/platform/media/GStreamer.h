#pragma once

#include "MediaFailure.h"

#include <QImage>
#include <functional>
#include <gst/gst.h>
#include <memory>

/// The functions of GStreamer that the program calls, without the prefix "gst_".
#define GSTREAMER_FUNCTIONS(function)                                                                        \
    function(bin_add);                                                                                       \
    function(bin_get_by_name);                                                                               \
    function(bin_recalculate_latency);                                                                       \
    function(buffer_extract);                                                                                \
    function(buffer_get_size);                                                                               \
    function(buffer_map);                                                                                    \
    function(buffer_unmap);                                                                                  \
    function(bus_set_sync_handler);                                                                          \
    function(bus_timed_pop_filtered);                                                                        \
    function(caps_from_string);                                                                              \
    function(caps_get_size);                                                                                 \
    function(caps_get_structure);                                                                            \
    function(caps_intersect_full);                                                                           \
    function(caps_to_string);                                                                                \
    function(device_create_element);                                                                         \
    function(device_get_caps);                                                                               \
    function(device_get_display_name);                                                                       \
    function(device_get_properties);                                                                         \
    function(device_has_classes);                                                                            \
    function(device_provider_factory_get_by_name);                                                           \
    function(device_provider_get_devices);                                                                   \
    function(element_call_async);                                                                            \
    function(element_factory_find);                                                                          \
    function(element_factory_list_get_elements);                                                             \
    function(element_get_bus);                                                                               \
    function(element_get_current_running_time);                                                              \
    function(element_get_static_pad);                                                                        \
    function(element_link);                                                                                  \
    function(element_query_duration);                                                                        \
    function(element_query_position);                                                                        \
    function(element_request_pad_simple);                                                                    \
    function(element_seek_simple);                                                                           \
    function(element_send_event);                                                                            \
    function(element_set_state);                                                                             \
    function(element_sync_state_with_parent);                                                                \
    function(event_new_caps);                                                                                \
    function(event_new_eos);                                                                                 \
    function(event_parse_caps);                                                                              \
    function(init_check);                                                                                    \
    function(message_get_structure);                                                                         \
    function(message_parse_error);                                                                           \
    function(mini_object_copy);                                                                              \
    function(mini_object_unref);                                                                             \
    function(object_ref);                                                                                    \
    function(object_ref_sink);                                                                               \
    function(object_unref);                                                                                  \
    function(pad_add_probe);                                                                                 \
    function(pad_get_current_caps);                                                                          \
    function(pad_link);                                                                                      \
    function(parse_bin_from_description);                                                                    \
    function(parse_launch);                                                                                  \
    function(plugin_feature_list_free);                                                                      \
    function(plugin_feature_set_rank);                                                                       \
    function(promise_get_reply);                                                                             \
    function(promise_new_with_change_func);                                                                  \
    function(resource_error_quark);                                                                          \
    function(sample_get_buffer);                                                                             \
    function(sample_get_caps);                                                                               \
    function(sample_new);                                                                                    \
    function(structure_fixate_field_nearest_fraction);                                                       \
    function(structure_fixate_field_nearest_int);                                                            \
    function(structure_free);                                                                                \
    function(structure_get_boolean);                                                                         \
    function(structure_get_clock_time);                                                                      \
    function(structure_get_fraction);                                                                        \
    function(structure_get_int);                                                                             \
    function(structure_get_name);                                                                            \
    function(structure_get_string);                                                                          \
    function(structure_get_uint);                                                                            \
    function(structure_get_uint64);                                                                          \
    function(structure_get_value);                                                                           \
    function(structure_has_field);                                                                           \
    function(structure_has_name);                                                                            \
    function(structure_remove_field);                                                                        \
    function(structure_set_name);                                                                            \
    function(util_set_object_arg)

/// GStreamer plays, records and decodes all sound and video. To keep the start fast, its library is only
/// loaded for the first sound or video, so its functions are called through this table.
struct GStreamer {
#define DECLARE(name) decltype(&gst_##name) name
    GSTREAMER_FUNCTIONS(DECLARE);
#undef DECLARE
};
extern GStreamer gst;

/// Loads and initializes GStreamer when it is first called. The very first time takes seconds, so only call
/// this on a worker thread. Throws `MediaFailure` if GStreamer isn't installed.
void startGStreamer();

struct Release {
    void operator()(void* object) const { gst.object_unref(object); }
    void operator()(GstSample* sample) const { gst.mini_object_unref(GST_MINI_OBJECT_CAST(sample)); }
    void operator()(GstMessage* message) const { gst.mini_object_unref(GST_MINI_OBJECT_CAST(message)); }
    void operator()(GstStructure* structure) const { gst.structure_free(structure); }
    void operator()(GstCaps* caps) const { gst.mini_object_unref(GST_MINI_OBJECT_CAST(caps)); }
};
using ElementPointer = std::unique_ptr<GstElement, Release>;
using SamplePointer = std::unique_ptr<GstSample, Release>;
using MessagePointer = std::unique_ptr<GstMessage, Release>;
using CapsPointer = std::unique_ptr<GstCaps, Release>;
using PadPointer = std::unique_ptr<GstPad, Release>;

/// Creates an element or a whole pipeline from its description in the syntax of gst-launch.
ElementPointer makeElement(const QByteArray& description);
/// Creates a bin: several elements in a row that can be used like a single one.
ElementPointer makeBin(const QByteArray& description);
/// Returns the element with this name.
ElementPointer partOf(const ElementPointer& pipeline, const char* name);
PadPointer padOf(GstElement* element, const char* name);
QString reasonOf(GstMessage* error);

/// Connects `work` to a signal of an element. It is called on the thread that emits the signal.
template <class Result, class... Arguments>
void atSignal(gpointer element, const char* name, std::function<Result(Arguments...)> work) {
    using Work = decltype(work);
    const auto call = +[](gpointer, Arguments... arguments, gpointer work) {
        return (*static_cast<Work*>(work))(arguments...);
    };
    const auto remove = +[](gpointer work, GClosure*) { delete static_cast<Work*>(work); };
    g_signal_connect_data(element, name, G_CALLBACK(call), new Work(std::move(work)), remove, {});
}
/// Calls `take` for each sample that an "appsink" receives, on the thread that delivers it.
void onSample(GstElement* appsink, std::function<void(SamplePointer)> take);

using DevicePointer = std::unique_ptr<GstDevice, Release>;
/// Returns the devices of a GStreamer device provider, in its order. This can take a while.
std::vector<DevicePointer> devicesOf(const char* provider);
/// Returns a property of a device as text, or empty if the device doesn't have it.
QByteArray propertyOf(const DevicePointer& device, const char* name);

/// The data of a sample: sound or a picture. It is valid as long as this object exists.
class SampleContent {
public:
    explicit SampleContent(SamplePointer sample);
    ~SampleContent();
    SampleContent(const SampleContent&) = delete;

    const uchar* data() const { return isMapped ? map.data : nullptr; }
    qsizetype size() const { return isMapped ? qsizetype(map.size) : 0; }
    /// Returns a number of the sample's format, such as "width", or 0 if there is none with this name.
    int number(const char* name) const;

private:
    SamplePointer sample;
    GstMapInfo map;
    bool isMapped;
};

/// Returns the picture in a sample of the format BGRx, without copying it, or null if it is damaged.
QImage pictureOf(SamplePointer sample);
