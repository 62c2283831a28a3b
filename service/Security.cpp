#include "Areas.h"
#include "Service.h"

#include <QRandomGenerator>
#include <QRegularExpression>

namespace service {

using namespace std::chrono_literals;

namespace {

constexpr int triesPerCode = 5;

struct PhoneRequest {
    QString phone;
    QString deviceId;
};
BOOST_DESCRIBE_STRUCT(PhoneRequest, (), (phone, deviceId))

struct PhoneLink {
    QString phone;
    QString code;
    QString deviceId;
};
BOOST_DESCRIBE_STRUCT(PhoneLink, (), (phone, code, deviceId))

QString codeId(const Account& account, const QString& phone) {
    return account.id + ' ' + phone;
}

SignInMethods methodsOf(const World& world, const Account& account) {
    const auto* methods = world.signInMethods.find(account.id);
    return methods ? *methods : SignInMethods{.id = account.id};
}

void refuseTaken(const World& world, const Account& caller, const QString& phone) {
    for (const auto& [id, methods] : world.signInMethods)
        if (methods.phone == phone && id != caller.id)
            throw Refusal{409, "This number belongs to another account."};
}

QJsonValue requestCode(Service& service, const Call& call) {
    const auto phone = call.body<PhoneRequest>().phone;
    static const QRegularExpression form("^\\+[1-9][0-9]{6,14}$");
    if (!form.match(phone).hasMatch())
        throw Refusal{400, "Enter a phone number with its country code."};
    refuseTaken(service.world, call.caller, phone);
    constexpr auto lifetime = 600s;
    const auto code =
        QStringLiteral("%1").arg(QRandomGenerator::system()->bounded(1000000), 6, 10, QChar('0'));
    service.world.codes.add(
        {.id = codeId(call.caller, phone), .code = code, .expires = service.world.stamp(lifetime)});
    if (service.sendCode)
        service.sendCode(phone, code);
    return QJsonObject{{"expires_in", qint64(lifetime.count())}};
}

QJsonObject changed(const Service& service, const Account& account) {
    return {{"user", service.wire.account(account)}};
}

QJsonValue linkPhone(Service& service, const Call& call) {
    const auto link = call.body<PhoneLink>();
    const auto id = codeId(call.caller, link.phone);
    const auto* sent = service.world.codes.find(id);
    if (!sent || sent->expires <= service.world.stamp() || sent->failures >= triesPerCode ||
        sent->code != link.code) {
        if (sent)
            ++service.world.codes.edit(id).failures;
        throw Refusal{400, "This code is wrong or no longer valid."};
    }
    refuseTaken(service.world, call.caller, link.phone);
    service.world.codes.remove(id);
    auto methods = methodsOf(service.world, call.caller);
    methods.phone = link.phone;
    service.world.signInMethods.add(std::move(methods));
    return changed(service, call.caller);
}

QJsonValue removePhone(Service& service, const Call& call) {
    if (call.caller.email.isEmpty())
        throw Refusal{409, "You could no longer sign in."};
    auto methods = methodsOf(service.world, call.caller);
    methods.phone.reset();
    service.world.signInMethods.add(std::move(methods));
    return changed(service, call.caller);
}

QJsonValue providers(const Service& service, const Call& call) {
    QJsonArray list;
    for (const auto& provider : methodsOf(service.world, call.caller).providers)
        list.append(QJsonObject{{"provider", provider}});
    return list;
}

} // namespace

void serveSecurity(Service& service) {
    auto& api = service.api;
    api.route("POST", "/auth/otp/request-link", [&](const Call& call) { return requestCode(service, call); });
    api.route("POST", "/auth/otp/link", [&](const Call& call) { return linkPhone(service, call); });
    api.route("DELETE", "/auth/phone", [&](const Call& call) { return removePhone(service, call); });
    api.route("GET", "/auth/workos/linked-accounts",
              [&](const Call& call) { return providers(service, call); });
}

} // namespace service
