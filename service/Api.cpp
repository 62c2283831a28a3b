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

int Call::number(const QString& name, int standard, int least, int most) const {
    const auto text = parameter(name);
    if (text.isEmpty())
        return standard;
    bool isNumber = false;
    const int value = text.toInt(&isNumber);
    if (!isNumber || value < least || value > most)
        throw Refusal{400, name + " must be a number from " + QString::number(least) + " to " +
                               QString::number(most)};
    return value;
}

void Api::route(const QByteArray& method, const QByteArray& path, Answer answer) {
    open(method, path, [this, answer = std::move(answer)](const Request& request) {
        return answer({request, caller(request)});
    });
}

void Api::open(const QByteArray& method, const QByteArray& path, OpenAnswer answer) {
    server.route(method, "/api/v1" + path, [answer = std::move(answer)](const Request& request, Reply reply) {
        reply.json(answer(request));
    });
}

const Account& Api::caller(const Request& request) const {
    const auto header = request.header("authorization");
    const auto* account = header.startsWith("Bearer ") ? sessions.owner(header.sliced(7)) : nullptr;
    if (!account)
        throw Refusal{401, "Sign in again."};
    return *account;
}

} // namespace service
