#include "Api.h"

namespace service {

void refuseUnread(const QJsonObject& sent, const QJsonValue& read) {
    for (auto entry = sent.begin(); entry != sent.end(); ++entry) {
        if (entry->isNull())
            continue;
        const auto known = read[entry.key()];
        if (known.isUndefined())
            throw Refusal{400, "Unknown key: " + entry.key()};
        if (entry->isObject())
            refuseUnread(entry->toObject(), known);
    }
}

int Call::number(const QString& name, int standard, int minimum, int maximum) const {
    const auto text = parameter(name);
    if (text.isEmpty())
        return standard;
    bool isNumber = false;
    const int value = text.toInt(&isNumber);
    if (!isNumber || value < minimum || value > maximum)
        throw Refusal{400, name + " must be a number from " + QString::number(minimum) + " to " +
                               QString::number(maximum)};
    return value;
}

namespace {

Handler handlerFor(Api::OpenAnswer answer) {
    return [answer = std::move(answer)](const Request& request, const Reply& reply) {
        try {
            reply.json(answer(request));
        } catch (const Problem& problem) {
            const QJsonObject error{
                {"type", problem.type}, {"message", problem.message}, {"details", problem.details}};
            reply.json(QJsonObject{{"error", error}}, problem.status);
        }
    };
}

} // namespace

void Api::route(const QByteArray& method, const QByteArray& path, Answer answer) {
    open(method, path, identified(std::move(answer)));
}

void Api::upload(const QByteArray& method, const QByteArray& path, Answer answer) {
    server.upload(method, "/api/v1" + path, handlerFor(identified(std::move(answer))));
}

void Api::open(const QByteArray& method, const QByteArray& path, OpenAnswer answer) {
    server.route(method, "/api/v1" + path, handlerFor(std::move(answer)));
}

Api::OpenAnswer Api::identified(Answer answer) const {
    return [this, answer = std::move(answer)](const Request& request) {
        return answer({request, caller(request)});
    };
}

const Account& Api::caller(const Request& request) const {
    const auto header = request.header("authorization");
    const auto* caller = header.startsWith("Bearer ") ? sessions.owner(header.sliced(7)) : nullptr;
    if (!caller)
        throw Refusal{401, "Sign in again."};
    return *caller;
}

} // namespace service
