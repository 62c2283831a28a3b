#include "GroupRetryModel.h"

#include <QLocale>

void GroupRetryModel::begin() {
    pending.setBinding([this] { return creation().pending.value().has_value(); });
    readable.setBinding([this] { return pending && creation().pending.value()->request; });
    names.setBinding([this] { return QLocale().createSeparatedList(request().names); });
    title.setBinding([this] { return request().title.isEmpty() ? names.value() : request().title; });
    working.setBinding([this] { return creation().working.value(); });
}

GroupCreation::Request GroupRetryModel::request() const {
    return readable ? *creation().pending.value()->request : GroupCreation::Request();
}

void GroupRetryModel::retry() {
    if (readable)
        Q_EMIT retried();
    else
        creation().reload();
}

void GroupRetryModel::discard() {
    const auto known = creation().pending.value();
    try {
        if (known)
            creation().discard(*known);
    } catch (const std::exception& problem) {
        Q_EMIT failed(describe(problem));
    }
}

#include "moc_GroupRetryModel.cpp"
