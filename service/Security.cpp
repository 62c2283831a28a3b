#include "Areas.h"
#include "Codes.h"
#include "Service.h"

#include <QRegularExpression>

namespace service {

namespace {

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
    sendCode(service, codeId(call.caller, phone), phone);
    return QJsonObject{{"expires_in", qint64(codeLifetime.count())}};
}

QJsonObject changed(const Service& service, const Account& account) {
    return {{"user", service.wire.account(account)}};
}

QJsonValue linkPhone(Service& service, const Call& call) {
    const auto link = call.body<PhoneLink>();
    if (!useCode(service.world, codeId(call.caller, link.phone), link.code))
        throw Refusal{400, "This code is wrong or no longer valid."};
    refuseTaken(service.world, call.caller, link.phone);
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
