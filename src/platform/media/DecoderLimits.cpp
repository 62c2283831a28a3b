#include "DecoderLimits.h"

#include "CompressedTracks.h"
#include "LibraryFunction.h"

namespace {

/// The maximum number of pixels in a video, and of bytes for one of its colours. Videos in 8K have 35 million
/// pixels, and those in 5K up to 25 million, with two bytes for each colour.
constexpr int maxPixels = 50'000'000;

bool has(GstElement* element, const char* property) {
    return g_object_class_find_property(G_OBJECT_GET_CLASS(element), property);
}

using Change = void(GstStructure* format);

/// Lets `change` modify each new format before the element receives it.
void changeFormats(GstElement* element, Change* change) {
    const auto onEvent = [](GstPad*, GstPadProbeInfo* info, gpointer change) {
        auto* const event = GST_PAD_PROBE_INFO_EVENT(info);
        if (GST_EVENT_TYPE(event) != GST_EVENT_CAPS)
            return GST_PAD_PROBE_OK;
        GstCaps* told = nullptr;
        gst.event_parse_caps(event, &told);
        const CapsPointer format(GST_CAPS_CAST(gst.mini_object_copy(GST_MINI_OBJECT_CAST(told))));
        reinterpret_cast<Change*>(change)(gst.caps_get_structure(format.get(), 0));
        info->data = gst.event_new_caps(format.get());
        gst.mini_object_unref(GST_MINI_OBJECT_CAST(event));
        return GST_PAD_PROBE_OK;
    };
    gst.pad_add_probe(padOf(element, "sink").get(), GST_PAD_PROBE_TYPE_EVENT_DOWNSTREAM, onEvent,
                      reinterpret_cast<gpointer>(change), nullptr);
}

/// Removes the size that the file claims, so that the parser reads it from the pictures themselves.
void forgetSize(GstStructure* format) {
    gst.structure_remove_field(format, "width");
    gst.structure_remove_field(format, "height");
}

void refuseGigantic(GstStructure* format) {
    int width = 0, height = 0;
    gst.structure_get_int(format, "width", &width);
    gst.structure_get_int(format, "height", &height);
    if (qint64(width) * height > maxPixels)
        gst.structure_set_name(format, "video/x-gigantic");
}

/// Makes the element fail as soon as it reads a list of tracks with a compressed one.
void refuseCompressedTracks(GstElement* demuxer) {
    const auto onData = [](GstPad*, GstPadProbeInfo* info, gpointer) {
        auto* const buffer = GST_PAD_PROBE_INFO_BUFFER(info);
        GstMapInfo map;
        if (!gst.buffer_map(buffer, &map, GST_MAP_READ))
            return GST_PAD_PROBE_OK;
        const bool isRefused = hasCompressedTracks({map.data, qsizetype(map.size)});
        gst.buffer_unmap(buffer, &map);
        return isRefused ? GST_PAD_PROBE_DROP : GST_PAD_PROBE_OK;
    };
    gst.pad_add_probe(padOf(demuxer, "sink").get(), GST_PAD_PROBE_TYPE_BUFFER, onData, nullptr, nullptr);
}

void limit(GstBin*, GstBin*, GstElement* element, gpointer) {
    const std::string_view name = GST_OBJECT_NAME(element);
    if (name.starts_with("matroskademux"))
        refuseCompressedTracks(element);
    else if (name.starts_with("av1parse"))
        changeFormats(element, forgetSize);
    else if (name.starts_with("av1dec"))
        changeFormats(element, refuseGigantic);
    if (has(element, "max-threads"))
        g_object_set(element, "max-threads", 2, nullptr);
    // With direct rendering, GStreamer allocates the pictures, and libav's memory limit has no effect.
    if (has(element, "direct-rendering"))
        g_object_set(element, "direct-rendering", FALSE, nullptr);
}

/// Sets libav's limit for a single allocation, which contains one colour of a picture.
void limitMemoryOfLibav() {
    static const auto limit =
        reinterpret_cast<void (*)(size_t)>(functionOf("avutil", "av_max_alloc", /* its version */ 57));
    limit(maxPixels);
}

} // namespace

void limitDecoders(const ElementPointer& pipeline) {
    limitMemoryOfLibav();
    g_signal_connect(pipeline.get(), "deep-element-added", G_CALLBACK(limit), nullptr);
}
