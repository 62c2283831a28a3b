#include "CallModel.h"

CallModel::CallModel() {
    calls.setBinding([this]() -> CallController* {
        return store.value() ? &store->session.get<CallController>() : nullptr;
    });
}

#include "moc_CallModel.cpp"
