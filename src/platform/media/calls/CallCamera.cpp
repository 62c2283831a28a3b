#include "CallCamera.h"

#include "CameraFormat.h"
#include "Clock.h"
#include "MediaDevices.h"
#include "SampleBridge.h"
#include "VideoFrames.h"

#include <QDir>
#include <unistd.h>

namespace {

struct Camera {
    CallCamera::Device device;
    /// The source with its format, in the syntax of gst-launch. Empty if the camera has no format for calls.
    QByteArray source;
};

/// Returns the system's cameras, or only `other` if that isn't empty.
std::vector<Camera> findCameras(const QByteArray& other) {
    startGStreamer();
    if (!other.isEmpty())
        return {
            {.device = {.id = QStringLiteral("other"), .name = CallCamera::tr("Camera")}, .source = other}};
    std::vector<Camera> cameras;
    for (const auto& device : devicesOf("v4l2deviceprovider")) {
        const auto path = propertyOf(device, "device.path");
        char* offered = gst.caps_to_string(CapsPointer(gst.device_get_caps(device.get())).get());
        const auto format = formatForCall(offered);
        g_free(offered);
        char* name = gst.device_get_display_name(device.get());
        cameras.push_back({.device = {.id = QString::fromUtf8(path), .name = QString::fromUtf8(name)},
                           .source = format.isEmpty()
                                         ? ""
                                         : "v4l2src device=" + path + " ! " + format +
                                               (format.startsWith("image/jpeg") ? " ! jpegdec" : "")});
        g_free(name);
    }
    return cameras;
}

/// Whether the person lacks the permission for a camera. GStreamer doesn't list such cameras.
bool isRefused() {
    return std::ranges::any_of(
        QDir(QStringLiteral("/dev")).entryList({QStringLiteral("video*")}, QDir::System),
        [](const QString& name) { return access(("/dev/" + name.toUtf8()).constData(), R_OK | W_OK) != 0; });
}

Camera chooseCamera(const std::optional<QString>& id, const QByteArray& other) {
    for (const auto& camera : findCameras(other))
        if (!id || camera.device.id == *id) {
            if (camera.source.isEmpty())
                break;
            return camera;
        }
    throw CallCamera::Failed(isRefused() ? CallCamera::Failed::Reason::refused
                                         : CallCamera::Failed::Reason::unavailable);
}

ElementPointer makeCamera(const QByteArray& source, const std::shared_ptr<SampleBridge>& outlet,
                          const std::shared_ptr<VideoFrames>& frames, const Pipeline::EventHandler& onEvent) {
    auto camera =
        makeElement(source + " ! aspectratiocrop aspect-ratio=16/9 ! videorate max-rate=30 ! tee name=both "
                             "both. ! queue max-size-buffers=2 leaky=downstream ! videoconvertscale ! "
                             "video/x-raw,format=I420,width=[1,1280],height=[1,720],pixel-aspect-ratio=1/1 ! "
                             "appsink name=outlet sync=false "
                             // This picture is small, because people see themselves in a corner of the
                             // window.
                             "both. ! queue max-size-buffers=2 leaky=downstream ! videoconvertscale ! "
                             "capsfilter name=own caps=video/x-raw,width=480,height=270");
    onSample(partOf(camera, "outlet").get(),
             [outlet](SamplePointer sample) { outlet->pushSample(std::move(sample)); });
    const auto own = VideoFrames::makeSink(frames, onEvent);
    gst.bin_add(GST_BIN_CAST(camera.get()), own.get());
    gst.element_link(partOf(camera, "own").get(), own.get());
    return camera;
}

} // namespace

CallCamera::Failed::Failed(Reason reason)
    : reason(reason) {}

QString CallCamera::Failed::description() const {
    return CallCamera::tr("The camera can’t be used.");
}

CallCamera::CallCamera()
    : frames(std::make_shared<VideoFrames>())
    , outlet(std::make_shared<SampleBridge>()) {}

CallCamera::~CallCamera() = default;

Task<std::vector<CallCamera::Device>> CallCamera::devices() {
    std::vector<Device> devices;
    try {
        for (auto& camera :
             co_await inBackground([other = MediaDevices::current().camera] { return findCameras(other); }))
            devices.push_back(std::move(camera.device));
    } catch (const MediaFailure&) {
    }
    co_return devices;
}

Task<QString> CallCamera::start(std::optional<QString> id) {
    Camera camera;
    try {
        camera = co_await inBackground(
            [id, other = MediaDevices::current().camera] { return chooseCamera(id, other); });
    } catch (const MediaFailure&) {
    }
    if (camera.source.isEmpty() || stopped)
        throw Failed(Failed::Reason::unavailable);
    pipeline = std::make_unique<Pipeline>(
        [source = camera.source, outlet = outlet, frames = frames](const auto& onEvent) {
            return makeCamera(source, outlet, frames, onEvent);
        },
        [this](const PipelineEvent& event) { receive(event); });
    pipeline->setState(GST_STATE_PLAYING);
    const auto limit = scope.start([begun = begun]() -> Task<> {
        co_await sleepFor(10s);
        begun.fail(std::make_exception_ptr(Failed(Failed::Reason::unavailable)));
    });
    co_await begun;
    limit.cancel();
    co_return camera.device.id;
}

void CallCamera::stop() {
    stopped = true;
    begun.fail(std::make_exception_ptr(Failed(Failed::Reason::unavailable)));
    pipeline.reset();
}

QImage CallCamera::picture() const {
    return frames->newest();
}

void CallCamera::receive(const PipelineEvent& event) {
    if (event.kind == PipelineEvent::Picture) {
        begun.resolve({});
        Q_EMIT pictureChanged();
    } else if (event.kind == PipelineEvent::Failed || event.kind == PipelineEvent::Ended) {
        const bool worked = begun.isResolved();
        stop();
        if (worked)
            Q_EMIT disconnected();
    }
}

#include "moc_CallCamera.cpp"
