#pragma once

#include "GStreamer.h"
#include "Worker.h"

struct PipelineNews {
    enum Kind {
        /// The first picture or sound is there, at the start and after each seek.
        Ready,
        Ended,
        Failed,
        /// There is a new picture.
        Picture,
        /// How loud the last moment was.
        Level
    };
    Kind kind;
    /// Of a level: how long that moment was.
    double seconds = 0;
    double decibels = 0;
    /// Of a failure: its file takes nothing more.
    bool cannotWrite = false;
};

/// Plays or records on a thread of its own: devices, files and decoders can take their time, and the main
/// thread never waits for them.
class Pipeline {
public:
    /// Can be called on every thread.
    using Tell = std::function<void(PipelineNews)>;
    struct Times {
        std::optional<double> position;
        std::optional<double> duration;
    };

    /// `make` runs on that thread; when it throws, the pipeline has failed. News arrive on the main thread,
    /// and none once this object has gone.
    Pipeline(std::function<ElementPointer(const Tell& tell)> make, Tell receive);
    /// Returns at once; what is open closes by itself.
    ~Pipeline();
    Pipeline(const Pipeline&) = delete;

    /// Does something with the pipeline after everything asked before, and not at all when there is none.
    void run(std::function<void(GstElement*)> work);
    void setState(GstState state);
    void seek(double seconds);
    /// In seconds.
    Task<Times> times();
    /// Closes the devices and files, and returns when it has.
    Task<> close();

private:
    struct Line;
    std::shared_ptr<Line> line;
    std::shared_ptr<Tell> receiver;
};
