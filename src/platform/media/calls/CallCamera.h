#pragma once

#include "Answer.h"
#include "Failure.h"
#include "VideoSource.h"

class Pipeline;
class SampleBridge;
class VideoFrames;
struct PipelineNews;

/// One start of a camera, for a call. What the person sees of themselves is its picture.
class CallCamera : public VideoSource, public std::enable_shared_from_this<CallCamera> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("It comes with a call.")

public:
    struct Device {
        QString id;
        QString name;
        bool operator==(const Device&) const = default;
    };
    /// In the system's order; none when they can't be read.
    static Task<std::vector<Device>> devices();

    class Failed : public Failure {
    public:
        enum class Reason { unavailable, refused };
        explicit Failed(Reason reason);
        QString description() const override;
        const Reason reason;
    };

    CallCamera();
    ~CallCamera() override;

    /// Returns the id of the camera that was opened, when its first picture is there: the given one, or the
    /// first. Throws `Failed`.
    Task<QString> start(std::optional<QString> id);
    void stop();
    QImage picture() const override;

Q_SIGNALS:
    /// It was unplugged, or has failed.
    void lost();

private:
    friend class PeerConnection;
    void receive(const PipelineNews& news);

    std::unique_ptr<Pipeline> pipeline;
    const std::shared_ptr<VideoFrames> frames;
    /// Leads to the call.
    const std::shared_ptr<SampleBridge> outlet;
    Answer<std::monostate> begun;
    bool stopped = false;
    TaskScope scope;
};
