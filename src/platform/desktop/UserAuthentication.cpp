#include "UserAuthentication.h"

#include "BusCall.h"
#include "Worker.h"

#include <QDBusArgument>
#include <QDBusMetaType>
#include <QScopeGuard>
#include <QUuid>
#include <cstring>
#include <pwd.h>
#include <security/pam_appl.h>
#include <unistd.h>

namespace {

const auto authority = QStringLiteral("org.freedesktop.PolicyKit1");

QDBusMessage callTo(const QString& method) {
    return QDBusMessage::createMethodCall(authority, "/org/freedesktop/PolicyKit1/Authority",
                                          authority + ".Authority", method);
}

/// Identifies this program to polkit by its name on the bus.
QVariant subject(const QDBusConnection& bus) {
    QDBusArgument argument;
    argument.beginStructure();
    argument << QStringLiteral("system-bus-name") << QVariantMap{{"name", bus.baseService()}};
    argument.endStructure();
    return QVariant::fromValue(argument);
}

/// Asks polkit. Returns nothing if it can't ask, because it has no dialog or doesn't know the action.
Task<std::optional<bool>> askDesktop(QString action) {
    constexpr uint asksThePerson = 1;
    qDBusRegisterMetaType<QMap<QString, QString>>();
    const auto bus = QDBusConnection::systemBus();
    const auto id = QUuid::createUuid().toString(QUuid::Id128);
    auto call = callTo("CheckAuthorization");
    call << subject(bus) << action << QVariant::fromValue(QMap<QString, QString>()) << asksThePerson << id;
    auto withdraw = qScopeGuard([&] {
        auto cancel = callTo("CancelCheckAuthorization");
        bus.send(cancel << id);
    });
    QVariantList reply;
    try {
        reply = co_await callOnBus(bus, call, std::chrono::hours(1));
    } catch (const BusFailure&) {
    }
    withdraw.dismiss();
    if (reply.isEmpty())
        co_return std::nullopt;
    bool isOwner = false;
    bool couldNotAsk = false;
    const auto result = reply.constFirst().value<QDBusArgument>();
    result.beginStructure();
    result >> isOwner >> couldNotAsk;
    result.endStructure();
    if (!isOwner && couldNotAsk)
        co_return std::nullopt;
    co_return isOwner;
}

/// A PAM conversation that answers each hidden prompt with the password.
int answer(int count, const pam_message** questions, pam_response** answers, void* password) {
    auto* const given = static_cast<pam_response*>(std::calloc(size_t(count), sizeof(pam_response)));
    if (!given)
        return PAM_BUF_ERR;
    for (int index = 0; index < count; ++index)
        if (questions[index]->msg_style == PAM_PROMPT_ECHO_OFF)
            given[index].resp = ::strdup(static_cast<const char*>(password));
    *answers = given;
    return PAM_SUCCESS;
}

/// Takes two seconds if the password is wrong.
bool isPassword(QByteArray password) {
    const auto* const user = ::getpwuid(::getuid());
    if (!user)
        return false;
    const pam_conv conversation{&answer, password.data()};
    pam_handle_t* session = nullptr;
    if (::pam_start("vyn-os", user->pw_name, &conversation, &session) != PAM_SUCCESS)
        return false;
    // Without `PAM_DISALLOW_NULL_AUTHTOK`, an empty password is only right for accounts that have none.
    const int result = ::pam_authenticate(session, 0);
    ::pam_end(session, result);
    return result == PAM_SUCCESS;
}

} // namespace

Task<bool> UserAuthentication::confirm(QString action, AskPassword askPassword) {
    if (const auto isOwner = co_await askDesktop(action))
        co_return *isOwner;
    for (bool again = false;; again = true) {
        const auto password = co_await askPassword(again);
        if (!password)
            co_return false;
        if (co_await inBackground([password = *password] { return isPassword(password); }))
            co_return true;
    }
}
