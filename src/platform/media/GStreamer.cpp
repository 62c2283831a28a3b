#include "GStreamer.h"

#include "LibraryFunction.h"

#include <QCoreApplication>
#include <algorithm>
#include <span>

GStreamer gst;

namespace {

/// The elements that may decode files from other people. GStreamer has 500 more, which are hardly ever
/// tested, and each could have a security hole. Some also follow playlists, so that a file could load any
/// address.
constexpr std::string_view allowedReaders[] = {
    "qtdemux", "matroskademux", "oggdemux", "wavparse", "id3demux", "avidemux",
    // Video
    "h264parse", "avdec_h264", "h265parse", "avdec_h265", "avdec_vp8", "vp9parse", "avdec_vp9", "av1parse",
    "av1dec", "mpeg4videoparse", "avdec_mpeg4", "avdec_mjpeg",
    // Sound
    "aacparse", "faad", "avdec_aac", "mpegaudioparse", "mpg123audiodec", "opusdec", "vorbisdec", "flacparse",
    "flacdec", "mulawdec", "alawdec", "avdec_alac", "amrparse", "avdec_amrnb", "avdec_amrwb"};

void loadFunctions() {
#define RESOLVE(name)                                                                                        \
    gst.name = reinterpret_cast<decltype(gst.name)>(functionOf("gstreamer-1.0", "gst_" #name))
    GSTREAMER_FUNCTIONS(RESOLVE);
#undef RESOLVE
}

/// Prevents GStreamer from choosing elements of this kind automatically.
void refuse(GstElementFactoryListType kind, std::span<const std::string_view> except = {}) {
    GList* const factories = gst.element_factory_list_get_elements(kind, GST_RANK_NONE);
    for (const GList* each = factories; each; each = each->next)
        if (std::ranges::find(except, GST_OBJECT_NAME(each->data)) == except.end())
            gst.plugin_feature_set_rank(GST_PLUGIN_FEATURE_CAST(each->data), GST_RANK_NONE);
    gst.plugin_feature_list_free(factories);
}

/// Prefers faad for the AAC of voice messages. The alternative loads all of libav, which takes 0.2 s and 38
/// MB.
void preferSmallVoiceDecoder() {
    if (auto* decoder = gst.element_factory_find("faad")) {
        gst.plugin_feature_set_rank(GST_PLUGIN_FEATURE_CAST(decoder), GST_RANK_PRIMARY + 1);
        gst.object_unref(decoder);
    }
}

ElementPointer checked(GstElement* element, GError* error) {
    ElementPointer result(element ? static_cast<GstElement*>(gst.object_ref_sink(element)) : nullptr);
    if (error) {
        const MediaFailure failure(QString::fromUtf8(error->message));
        g_clear_error(&error);
        throw failure;
    }
    return result;
}

} // namespace

void startGStreamer() {
    [[maybe_unused]] static const bool started = [] {
        loadFunctions();
        GError* error = nullptr;
        if (!gst.init_check(nullptr, nullptr, &error)) {
            const MediaFailure failure(QString::fromUtf8(error ? error->message : ""));
            g_clear_error(&error);
            throw failure;
        }
        refuse(GST_ELEMENT_FACTORY_TYPE_DECODABLE, allowedReaders);
        // GStreamer would try all installed outputs, and some of them crash without their device.
        refuse(GST_ELEMENT_FACTORY_TYPE_SINK);
        preferSmallVoiceDecoder();
        return true;
    }();
}

QString MediaFailure::description() const {
    return QCoreApplication::translate("MediaFailure", "This can’t be played.");
}

ElementPointer makeElement(const QByteArray& description) {
    GError* error = nullptr;
    return checked(gst.parse_launch(description.constData(), &error), error);
}

ElementPointer makeBin(const QByteArray& description) {
    GError* error = nullptr;
    return checked(gst.parse_bin_from_description(description.constData(), true, &error), error);
}

ElementPointer partOf(const ElementPointer& pipeline, const char* name) {
    return ElementPointer(gst.bin_get_by_name(GST_BIN_CAST(pipeline.get()), name));
}

PadPointer padOf(GstElement* element, const char* name) {
    return PadPointer(gst.element_get_static_pad(element, name));
}

QString reasonOf(GstMessage* message) {
    GError* error = nullptr;
    gst.message_parse_error(message, &error, nullptr);
    const auto reason = QString::fromUtf8(error->message);
    g_clear_error(&error);
    return reason;
}

void onSample(GstElement* appsink, std::function<void(SamplePointer)> take) {
    g_object_set(appsink, "emit-signals", TRUE, nullptr);
    // The first sample arrives with both signals if the pipeline waits for it before playing.
    for (const auto& [signal, pull] :
         {std::pair("new-preroll", "pull-preroll"), {"new-sample", "pull-sample"}})
        atSignal(appsink, signal, std::function([appsink, pull, take] {
                     GstSample* sample = nullptr;
                     g_signal_emit_by_name(appsink, pull, &sample);
                     if (!sample)
                         return GST_FLOW_EOS;
                     take(SamplePointer(sample));
                     return GST_FLOW_OK;
                 }));
}

std::vector<DevicePointer> devicesOf(const char* provider) {
    std::vector<DevicePointer> devices;
    const std::unique_ptr<GstDeviceProvider, Release> found(
        gst.device_provider_factory_get_by_name(provider));
    GList* const list = found ? gst.device_provider_get_devices(found.get()) : nullptr;
    for (const GList* each = list; each; each = each->next)
        devices.emplace_back(static_cast<GstDevice*>(each->data));
    g_list_free(list);
    return devices;
}

QByteArray propertyOf(const DevicePointer& device, const char* name) {
    const std::unique_ptr<GstStructure, Release> properties(gst.device_get_properties(device.get()));
    if (!properties)
        return {};
    if (gboolean value = false; gst.structure_get_boolean(properties.get(), name, &value))
        return value ? "true" : "false";
    return gst.structure_get_string(properties.get(), name);
}

SampleContent::SampleContent(SamplePointer sample)
    : sample(std::move(sample)) {
    auto* buffer = gst.sample_get_buffer(this->sample.get());
    isMapped = buffer && gst.buffer_map(buffer, &map, GST_MAP_READ);
}

SampleContent::~SampleContent() {
    if (isMapped)
        gst.buffer_unmap(gst.sample_get_buffer(sample.get()), &map);
}

int SampleContent::number(const char* name) const {
    int value = 0;
    if (auto* format = gst.sample_get_caps(sample.get()))
        gst.structure_get_int(gst.caps_get_structure(format, 0), name, &value);
    return value;
}

QImage pictureOf(SamplePointer sample) {
    auto content = std::make_unique<SampleContent>(std::move(sample));
    const int width = content->number("width");
    const int height = content->number("height");
    const qsizetype line = 4 * qsizetype(width);
    if (width <= 0 || height <= 0 || content->size() < line * height)
        return {};
    const auto* data = content->data();
    return QImage(
        data, width, height, line, QImage::Format_RGB32,
        [](void* content) { delete static_cast<SampleContent*>(content); }, content.release());
}
