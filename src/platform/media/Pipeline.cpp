#include "Pipeline.h"

#include "SpareMemory.h"

#include <cmath>

namespace {

bool isAboutWriting(GstMessage* failure) {
    GError* error = nullptr;
    gst.message_parse_error(failure, &error, nullptr);
    const bool isIt =
        error->domain == gst.resource_error_quark() &&
        (error->code == GST_RESOURCE_ERROR_OPEN_WRITE || error->code == GST_RESOURCE_ERROR_WRITE ||
         error->code == GST_RESOURCE_ERROR_NO_SPACE_LEFT);
    g_clear_error(&error);
    return isIt;
}

std::optional<PipelineEvent> eventOf(GstMessage* message) {
    switch (GST_MESSAGE_TYPE(message)) {
    case GST_MESSAGE_ASYNC_DONE:
        return PipelineEvent{.kind = PipelineEvent::Ready};
    case GST_MESSAGE_EOS:
        return PipelineEvent{.kind = PipelineEvent::Ended};
    case GST_MESSAGE_ERROR:
        return PipelineEvent{.kind = PipelineEvent::Failed, .cannotWrite = isAboutWriting(message)};
    case GST_MESSAGE_ELEMENT:
        break;
    default:
        return {};
    }
    const auto* structure = gst.message_get_structure(message);
    if (!structure || !gst.structure_has_name(structure, "level"))
        return {};
    PipelineEvent level{.kind = PipelineEvent::Level};
    GstClockTime length = 0;
    if (gst.structure_get_clock_time(structure, "duration", &length))
        level.seconds = double(length) / GST_SECOND;
    if (const auto* value = gst.structure_get_value(structure, "rms"))
        if (const auto* channels = static_cast<GValueArray*>(g_value_get_boxed(value)))
            level.decibels = g_value_get_double(&channels->values[0]);
    // The level of silence is NaN.
    if (std::isnan(level.decibels))
        level.decibels = -std::numeric_limits<double>::infinity();
    return level;
}

struct BusReceiver {
    GstElement* pipeline;
    Pipeline::EventHandler onEvent;
};

GstBusSyncReply receiveMessage(GstBus*, GstMessage* message, gpointer data) {
    const auto& [pipeline, onEvent] = *static_cast<BusReceiver*>(data);
    // The elements of the pipeline have changed. Don't recalculate the latency here, because the element that
    // reports this may hold a lock that the calculation needs.
    if (GST_MESSAGE_TYPE(message) == GST_MESSAGE_LATENCY)
        gst.element_call_async(
            pipeline,
            [](GstElement* pipeline, gpointer) { gst.bin_recalculate_latency(GST_BIN_CAST(pipeline)); },
            nullptr, nullptr);
    if (const auto event = eventOf(message))
        onEvent(*event);
    gst.mini_object_unref(GST_MINI_OBJECT_CAST(message));
    return GST_BUS_DROP;
}

} // namespace

struct Pipeline::Backend {
    ElementPointer element;
    Worker worker;
};

Pipeline::Pipeline(std::function<ElementPointer(const EventHandler& onEvent)> make, EventHandler receive)
    : backend(std::make_shared<Backend>())
    , receiver(std::make_shared<EventHandler>(std::move(receive))) {
    const EventHandler onEvent = [receiver = receiver](PipelineEvent event) {
        onMain([receiver, event] {
            // Copy the function, because it may delete this pipeline.
            if (const auto receive = *receiver)
                receive(event);
        });
    };
    backend->worker.post([backend = backend.get(), make = std::move(make), onEvent] {
        try {
            startGStreamer();
            backend->element = make(onEvent);
            auto* bus = gst.element_get_bus(backend->element.get());
            gst.bus_set_sync_handler(bus, receiveMessage, new BusReceiver{backend->element.get(), onEvent},
                                     [](gpointer receiver) { delete static_cast<BusReceiver*>(receiver); });
            gst.object_unref(bus);
        } catch (const MediaFailure&) {
            onEvent({.kind = PipelineEvent::Failed});
        }
    });
}

Pipeline::~Pipeline() {
    *receiver = nullptr;
    QThreadPool::globalInstance()->start([backend = std::move(backend)]() mutable {
        backend->worker.finish();
        if (!backend->element)
            return;
        gst.element_set_state(backend->element.get(), GST_STATE_NULL);
        backend.reset();
        // Return the memory of a video's pictures to the system.
        SpareMemory::release();
    });
}

void Pipeline::run(std::function<void(GstElement*)> work) {
    backend->worker.post([backend = backend.get(), work = std::move(work)] {
        if (backend->element)
            work(backend->element.get());
    });
}

void Pipeline::setState(GstState state) {
    run([state](GstElement* element) { gst.element_set_state(element, state); });
}

void Pipeline::seek(double seconds) {
    run([seconds, receiver = receiver](GstElement* element) {
        const auto flags = GstSeekFlags(GST_SEEK_FLAG_FLUSH | GST_SEEK_FLAG_ACCURATE);
        if (!gst.element_seek_simple(element, GST_FORMAT_TIME, flags, gint64(seconds * GST_SECOND)))
            onMain([receiver] {
                if (const auto receive = *receiver)
                    receive({.kind = PipelineEvent::Ready});
            });
    });
}

Task<Pipeline::Times> Pipeline::times() {
    return backend->worker.run([backend = backend.get()] {
        Times times;
        gint64 time = 0;
        if (backend->element && gst.element_query_position(backend->element.get(), GST_FORMAT_TIME, &time))
            times.position = double(time) / GST_SECOND;
        if (backend->element && gst.element_query_duration(backend->element.get(), GST_FORMAT_TIME, &time))
            times.duration = double(time) / GST_SECOND;
        return times;
    });
}

Task<> Pipeline::close() {
    setState(GST_STATE_NULL);
    return backend->worker.run([] {});
}
