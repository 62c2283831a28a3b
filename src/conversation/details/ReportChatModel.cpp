#include "ReportChatModel.h"

#include "ChatChanges.h"

ReportChatModel::ReportChatModel() {
    reason = -1;
    reasons.setBinding([this] {
        QStringList labels;
        for (const auto& one : known.value())
            labels += one.label;
        return labels;
    });
    tooLong.setBinding([this] { return ChatReport::isTooLong(detail); });
    ready.setBinding([this] { return reason >= 0 && !tooLong && !loading && !sending; });
}

void ReportChatModel::load() {
    if (!loading)
        scope.start(fetch());
}

Task<> ReportChatModel::fetch() {
    loading = true;
    error = QString();
    try {
        known = (co_await room->session.read<ChatReport::Reasons>(
                     APIRequest("/reports/reasons", HTTPMethod::get)))
                    .reasons;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    loading = false;
}

void ReportChatModel::send() {
    if (ready)
        scope.start(submit());
}

Task<> ReportChatModel::submit() {
    sending = true;
    try {
        const auto request = report.value().request(known.value().at(size_t(reason.value())).value, detail);
        const auto session = room->session;
        co_await room->get<ChatChanges>().finish([session, request] { return session.perform(request); });
        sent = true;
    } catch (const std::exception& failure) {
        error = describe(failure);
    }
    sending = false;
}

#include "moc_ReportChatModel.cpp"
