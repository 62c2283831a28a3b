#pragma once

#include "Failure.h"
#include "SharedPromise.h"
#include "VideoSource.h"

class Pipeline;
class SampleBridge;
class VideoFrames;
struct PipelineEvent;

/// The camera during a call. It can be started once, and provides the picture that people see of themselves.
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
    /// Returns the cameras in the system's order, or none if they can't be read.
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

    /// Opens the camera with this id, or the first one, and waits for its first picture. Returns the id of
    /// the camera. Throws `Failed`.
    Task<QString> start(std::optional<QString> id);
    void stop();
    QImage picture() const override;

Q_SIGNALS:
    /// Emitted when the camera is unplugged or fails.
    void disconnected();

private:
    friend class PeerConnection;
    void receive(const PipelineEvent& event);

    std::unique_ptr<Pipeline> pipeline;
    const std::shared_ptr<VideoFrames> frames;
    /// Passes the pictures to the call.
    const std::shared_ptr<SampleBridge> outlet;
    SharedPromise<std::monostate> begun;
    bool stopped = false;
    TaskScope scope;
};
