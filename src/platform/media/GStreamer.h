#pragma once

#include "MediaFailure.h"

#include <QImage>
#include <gst/gst.h>
#include <memory>

/// The functions of GStreamer that the program calls, without their "gst_".
#define GSTREAMER_FUNCTIONS(function)                                                                        \
    function(bin_get_by_name);                                                                               \
    function(buffer_map);                                                                                    \
    function(buffer_unmap);                                                                                  \
    function(bus_set_sync_handler);                                                                          \
    function(bus_timed_pop_filtered);                                                                        \
    function(caps_get_structure);                                                                            \
    function(device_create_element);                                                                         \
    function(device_get_properties);                                                                         \
    function(device_has_classes);                                                                            \
    function(device_provider_factory_get_by_name);                                                           \
    function(device_provider_get_devices);                                                                   \
    function(element_factory_find);                                                                          \
    function(element_factory_list_get_elements);                                                             \
    function(element_factory_make);                                                                          \
    function(element_get_bus);                                                                               \
    function(element_query_duration);                                                                        \
    function(element_query_position);                                                                        \
    function(element_seek_simple);                                                                           \
    function(element_send_event);                                                                            \
    function(element_set_state);                                                                             \
    function(event_new_eos);                                                                                 \
    function(init_check);                                                                                    \
    function(message_get_structure);                                                                         \
    function(message_parse_error);                                                                           \
    function(mini_object_unref);                                                                             \
    function(object_ref_sink);                                                                               \
    function(object_unref);                                                                                  \
    function(parse_bin_from_description);                                                                    \
    function(parse_launch);                                                                                  \
    function(plugin_feature_list_free);                                                                      \
    function(plugin_feature_set_rank);                                                                       \
    function(sample_get_buffer);                                                                             \
    function(sample_get_caps);                                                                               \
    function(structure_free);                                                                                \
    function(structure_get_boolean);                                                                         \
    function(structure_get_clock_time);                                                                      \
    function(structure_get_int);                                                                             \
    function(structure_get_string);                                                                          \
    function(structure_get_value);                                                                           \
    function(structure_has_name);                                                                            \
    function(util_set_object_arg)

/// GStreamer plays, records and decodes all sound and video. Its library is no part of the program's start:
/// it is loaded with the first sound or video, so its functions are called through this table.
struct GStreamer {
#define DECLARE(name) decltype(&gst_##name) name
    GSTREAMER_FUNCTIONS(DECLARE);
#undef DECLARE
};
extern GStreamer gst;

/// Loads and readies GStreamer if that has not happened yet. The very first time takes seconds, so only
/// workers call it. Throws `MediaFailure` when it is not installed.
void startGStreamer();

struct Release {
    void operator()(void* object) const { gst.object_unref(object); }
    void operator()(GstSample* sample) const { gst.mini_object_unref(GST_MINI_OBJECT_CAST(sample)); }
    void operator()(GstMessage* message) const { gst.mini_object_unref(GST_MINI_OBJECT_CAST(message)); }
};
using ElementPointer = std::unique_ptr<GstElement, Release>;
using SamplePointer = std::unique_ptr<GstSample, Release>;
using MessagePointer = std::unique_ptr<GstMessage, Release>;

/// Makes an element or a whole pipeline from its description in the language of gst-launch.
ElementPointer makeElement(const QByteArray& description);
/// The same for a row of elements that takes the place of one.
ElementPointer makeBin(const QByteArray& description);
/// The part of a pipeline with that name.
ElementPointer partOf(const ElementPointer& pipeline, const char* name);
QString reasonOf(GstMessage* error);
/// Each thread of a video decoder keeps pictures of its own: two of them are fast enough.
void limitThreads(const ElementPointer& pipeline);

/// What a sample holds: sound or one picture. Its bytes are there while this exists.
class SampleContent {
public:
    explicit SampleContent(SamplePointer sample);
    ~SampleContent();
    SampleContent(const SampleContent&) = delete;

    const uchar* data() const { return isMapped ? map.data : nullptr; }
    qsizetype size() const { return isMapped ? qsizetype(map.size) : 0; }
    /// A number of its format, 0 when it has none of that name.
    int number(const char* name) const;

private:
    SamplePointer sample;
    GstMapInfo map;
    bool isMapped;
};

/// The picture of a sample in the format BGRx, without a copy; null when it is damaged.
QImage pictureOf(SamplePointer sample);
