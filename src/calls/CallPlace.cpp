#include "CallPlace.h"

CallPlace::CallPlace() {
    calls.setBinding([this]() -> CallController* {
        return store.value() ? &store->session.get<CallController>() : nullptr;
    });
}

#include "moc_CallPlace.cpp"
