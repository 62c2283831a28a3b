#include "WindowFile.h"

#include <QScopeGuard>

Task<QString> WindowFile::load() {
    if (!loading)
        loading = SharedTask<QString>(finish());
    return loading.value();
}

Task<QString> WindowFile::finish() {
    const auto done = qScopeGuard([this] { loading = {}; });
    co_return co_await exported();
}

#include "moc_WindowFile.cpp"
