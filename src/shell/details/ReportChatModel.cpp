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
    ready.setBinding([this] { return reason >= 0 && !tooLong && !loading.running && !sending.running; });
}

void ReportChatModel::load() {
    loading.begin([this] { return fetch(); });
}

Task<> ReportChatModel::fetch() {
    const APIRequest request("/reports/reasons", HTTPMethod::get);
    known = (co_await conversation->session.read<ChatReport::Reasons>(request)).reasons;
}

void ReportChatModel::send() {
    if (ready)
        sending.begin([this] { return submit(); });
}

Task<> ReportChatModel::submit() {
    const auto request = report.value().request(known.value().at(size_t(reason.value())).value, detail);
    const auto session = conversation->session;
    co_await conversation->get<ChatChanges>().finish([session, request] { return session.perform(request); });
    sent = true;
}

#include "moc_ReportChatModel.cpp"
