#include "Areas.h"
#include "Codes.h"
#include "SameUserConnection.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

namespace {

struct Address {
    QString email;
};
BOOST_DESCRIBE_STRUCT(Address, (), (email))

struct CodeLogin {
    QString email;
    QString code;
};
BOOST_DESCRIBE_STRUCT(CodeLogin, (), (email, code))

struct Renewal {
    QString refreshToken;
};
BOOST_DESCRIBE_STRUCT(Renewal, (), (refreshToken))

QJsonValue requestCode(Service& service, const Request& request) {
    const auto email = bodyOf<Address>(request.json()).email.toLower();
    checkMailAddress(email);
    sendCode(service, email, email);
    return QJsonObject{{"message", "A code was sent."}};
}

QJsonValue logInWithCode(Service& service, const Request& request) {
    const auto login = bodyOf<CodeLogin>(request.json());
    const auto email = login.email.toLower();
    if (!useCode(service.world, email, login.code))
        throw Refusal{401, "This code is wrong or no longer valid."};
    const auto& person = service.person(email);
    return QJsonObject{{"user", service.wire.account(person)},
                       {"tokens", toJson(service.sessions.begin(person.id), Keys::snakeCase)}};
}

QJsonValue renew(Service& service, const Request& request) {
    const auto tokens = service.sessions.renew(bodyOf<Renewal>(request.json()).refreshToken);
    if (!tokens)
        throw Refusal{401, "Sign in again."};
    return toJson(*tokens, Keys::snakeCase);
}

QJsonValue beginDeviceLogin(Service& service, const Request& request) {
    // Approving a sign-in doesn't show whose program is waiting, so programs of other users are refused.
    if (!isConnectionFromSameUser(request.client, request.clientPort, request.servicePort))
        throw Refusal{403, "Another user of this computer has started the service."};
    constexpr auto lifetime = 120s;
    const auto& login = service.world.logins.add(
        {.id = newSecret(), .expires = service.world.stamp(lifetime), .asked = service.world.stamp()});
    return QJsonObject{{"session_id", login.id},
                       {"qr_url", "vynos://auth?session=" + login.id},
                       {"expires_in", qint64(lifetime.count())}};
}

QJsonValue deviceLoginStatus(Service& service, const Request& request) {
    const auto* login = service.world.logins.find(request.segment("id"));
    if (!login || login->expires <= service.world.stamp())
        return QJsonObject{{"status", "expired"}};
    if (login->status != "authorized") {
        service.world.logins.edit(login->id).asked = service.world.stamp();
        return QJsonObject{{"status", login->status}};
    }
    auto answer = toJson(service.sessions.begin(*login->account), Keys::snakeCase).toObject();
    answer["status"] = "authorized";
    // The tokens can only be fetched once.
    service.world.logins.remove(request.segment("id"));
    return answer;
}

} // namespace

void serveSignIn(Service& service) {
    auto& api = service.api;
    api.open("POST", "/auth/email-code/request",
             [&](const auto& request) { return requestCode(service, request); });
    api.open("POST", "/auth/email-code/login",
             [&](const auto& request) { return logInWithCode(service, request); });
    api.open("POST", "/auth/refresh", [&](const auto& request) { return renew(service, request); });
    api.open("POST", "/auth/qr/init",
             [&](const auto& request) { return beginDeviceLogin(service, request); });
    api.open("GET", "/auth/qr/status/{id}",
             [&](const auto& request) { return deviceLoginStatus(service, request); });
    api.route("GET", "/auth/me", [&](const Call& call) { return service.wire.account(call.caller); });
}

} // namespace service
