#include "CallAudioRoutes.h"

CallAudioRoutes::CallAudioRoutes()
    : server([this](const std::optional<SoundRoutes>& found) {
        const auto routes = found.value_or(SoundRoutes());
        inputs = routes.inputs;
        outputs = routes.outputs;
        input = routes.input;
        output = routes.output;
    }) {}

#include "moc_CallAudioRoutes.cpp"
