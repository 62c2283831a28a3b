#pragma once

#include "MacSession.h"
#include "StartAndWait.h"

/// What the person has begun ends, also when the page with the button has closed.
class BegunWork : public SessionPart {
public:
    using SessionPart::SessionPart;

    Task<> finish(std::function<Task<>()> work) { co_await startAndWait(scope, std::move(work)); }
};
