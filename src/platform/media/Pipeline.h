#pragma once

#include "GStreamer.h"
#include "Worker.h"

struct PipelineEvent {
    enum Kind {
        /// The first picture or sound is available, at the start and after each seek.
        Ready,
        Ended,
        Failed,
        /// A new picture is available.
        Picture,
        /// The loudness of the latest moment.
        Level
    };
    Kind kind;
    /// For `Level`: the length of that moment.
    double seconds = 0;
    double decibels = 0;
    /// For `Failed`: whether nothing more can be written to the file.
    bool cannotWrite = false;
};

/// Plays or records on its own thread. Devices, files and decoders may be slow, and the main thread must
/// never wait for them.
class Pipeline {
public:
    /// Can be called on any thread.
    using EventHandler = std::function<void(PipelineEvent)>;
    struct Times {
        std::optional<double> position;
        std::optional<double> duration;
    };

    /// `make` runs on that thread. If it throws, the pipeline has failed. `receive` is called on the main
    /// thread, and never after this object has been deleted.
    Pipeline(std::function<ElementPointer(const EventHandler& onEvent)> make, EventHandler receive);
    /// Returns immediately. Devices and files are closed in the background.
    ~Pipeline();
    Pipeline(const Pipeline&) = delete;

    /// Runs `work` after all earlier calls, or never if the pipeline couldn't be created.
    void run(std::function<void(GstElement*)> work);
    void setState(GstState state);
    void seek(double seconds);
    /// Returns the times in seconds.
    Task<Times> times();
    /// Closes the devices and files, and waits until that is done.
    Task<> close();

private:
    struct Backend;
    std::shared_ptr<Backend> backend;
    std::shared_ptr<EventHandler> receiver;
};
