#include "AccountSecurity.h"

#include "APIRequest.h"
#include "Clock.h"
#include "KeyValueStore.h"
#include "NetworkError.h"
#include "PendingWork.h"
#include "PhoneNumber.h"

#include <QRegularExpression>
#include <QScopeGuard>

namespace {

constexpr auto resendPause = 30s;

struct Provider {
    QString provider;
};
BOOST_DESCRIBE_STRUCT(Provider, (), (provider))

struct Sent {
    int expiresIn;
};
BOOST_DESCRIBE_STRUCT(Sent, (), (expiresIn))

struct Changed {
    AccountSecurity::Identity user;
};
BOOST_DESCRIBE_STRUCT(Changed, (), (user))

/// Returns an id of this installation for the service. It doesn't depend on the account.
QString deviceID() {
    const auto key = QStringLiteral("phoneLinkDevice");
    auto& defaults = KeyValueStore::standard();
    if (const auto known = defaults.value<QString>(key))
        return *known;
    const auto fresh = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    defaults.setValue(key, fresh);
    return fresh;
}

QString nameOfProvider(const QString& provider) {
    if (provider.toLower() == u"github")
        return "GitHub";
    auto name = provider.toLower();
    for (qsizetype at = 0; at < name.size(); ++at)
        if (at == 0 || !name[at - 1].isLetterOrNumber())
            name[at] = name[at].toUpper();
    return name;
}

} // namespace

bool AccountSecurity::Identity::canRemove() const {
    return !phone.value_or(QString()).isEmpty() && !email.value_or(QString()).isEmpty();
}

bool AccountSecurity::Identity::matches(const std::optional<QString>& number) const {
    return phone == number && (!number || phoneVerified);
}

QStringList AccountSecurity::Identity::methods(const QStringList& providers) const {
    QStringList names;
    if (!phone.value_or(QString()).isEmpty() && phoneVerified)
        names.append(tr("Phone"));
    if (!email.value_or(QString()).isEmpty())
        names.append(hasPassword ? tr("Email and password") : tr("Email"));
    for (const auto& provider : providers)
        names.append(nameOfProvider(provider));
    names.removeAll(QString());
    names.removeDuplicates();
    return names;
}

AccountSecurity::AccountSecurity() {
    loaded.setBinding([this] { return identity.value().has_value(); });
    email.setBinding(
        [this] { return identity.value() ? identity.value()->email.value_or(QString()) : QString(); });
    phone.setBinding([this] {
        return identity.value() ? PhoneNumber::display(identity.value()->phone.value_or(QString()))
                                : QString();
    });
    phoneVerified.setBinding([this] { return identity.value() && identity.value()->phoneVerified; });
    hasPassword.setBinding([this] { return identity.value() && identity.value()->hasPassword; });
    canRemove.setBinding([this] { return identity.value() && identity.value()->canRemove(); });
    methods.setBinding([this] {
        if (!identity.value() || !providers.value())
            return QString();
        const auto names = identity.value()->methods(*providers.value());
        return names.isEmpty() ? tr("None") : names.join(", ");
    });
    canSend.setBinding([this] {
        const auto whole = PhoneNumber::e164(number);
        return whole && identity.value() && !identity.value()->matches(whole);
    });
    sentTo.setBinding([this] { return PhoneNumber::display(pendingCode); });
}

void AccountSecurity::begin() {
    session = app->session();
    load();
}

bool AccountSecurity::isLocked() const {
    return busy || !session->token();
}

void AccountSecurity::start(Task<> work) {
    // Set immediately, so that a second click has no effect.
    busy = true;
    scope.start(std::move(work));
}

void AccountSecurity::load() {
    if (!isLocked())
        start(read());
}

Task<AccountSecurity::Identity> AccountSecurity::identify(Session session) {
    auto fresh = co_await session.read<Identity>(APIRequest("/auth/me", HTTPMethod::get));
    if (fresh.id != session.account.id || !session.token())
        throw NetworkError(NetworkError::Kind::invalidResponse);
    co_return fresh;
}

Task<> AccountSecurity::read() {
    const auto done = qScopeGuard([this] { busy = false; });
    failure = QString();
    try {
        const SharedTask linked(session->read<std::vector<Provider>>(
            APIRequest("/auth/workos/linked-accounts", HTTPMethod::get)));
        identity = co_await identify(*session);
        QStringList names;
        for (const auto& provider : co_await linked.value())
            names.append(provider.provider);
        providers = names;
    } catch (const std::exception& problem) {
        providers = std::nullopt;
        failure = tr("Couldn’t load sign-in methods.");
        log.error("Sign-in methods read failed. Code %1", codeOf(problem));
    }
}

void AccountSecurity::beginEntry() {
    resetEntry();
    const auto& known = identity.value();
    number =
        known && !known->phoneVerified ? PhoneNumber::entry(known->phone.value_or(QString())) : QString();
}

void AccountSecurity::resetEntry() {
    pendingCode = QString();
    failure = QString();
}

QString AccountSecurity::entry(const QString& text) const {
    return PhoneNumber::entry(text);
}

void AccountSecurity::requestCode() {
    const auto whole = PhoneNumber::e164(number);
    if (!isLocked() && canSend && wait == 0)
        start(send(*whole));
}

Task<> AccountSecurity::send(QString phone) {
    const auto done = qScopeGuard([this] { busy = false; });
    failure = QString();
    try {
        const auto sent =
            co_await session->read<Sent>(APIRequest("/auth/otp/request-link", HTTPMethod::post)
                                             .json({{"phone", phone}, {"device_id", deviceID()}}));
        if (sent.expiresIn < 1 || !session->token())
            throw NetworkError(NetworkError::Kind::invalidResponse);
        pendingCode = phone;
        wait = int(resendPause.count());
        scope.start(countDown(Clock::now() + resendPause));
    } catch (const std::exception& problem) {
        failure = tr("Couldn’t send the code. Check the number and try again.");
        log.error("Phone code request failed. Code %1", codeOf(problem));
    }
}

Task<> AccountSecurity::countDown(Clock::time_point end) {
    while (Clock::now() < end) {
        wait = int(std::chrono::ceil<std::chrono::seconds>(end - Clock::now()).count());
        co_await sleepUntil(end - std::chrono::seconds(wait - 1));
    }
    wait = 0;
}

void AccountSecurity::verify(const QString& code) {
    static const QRegularExpression form(QRegularExpression::anchoredPattern("[0-9]{6}"));
    if (!isLocked() && !pendingCode.value().isEmpty() && form.match(code).hasMatch())
        start(link(code));
}

Task<> AccountSecurity::link(QString code) {
    const auto phone = pendingCode.value();
    const auto request = APIRequest("/auth/otp/link", HTTPMethod::post)
                             .json({{"phone", phone}, {"code", code}, {"device_id", deviceID()}});
    if (co_await change(request, phone))
        Q_EMIT verified();
}

void AccountSecurity::remove() {
    if (!isLocked() && canRemove)
        start(unlink());
}

Task<> AccountSecurity::unlink() {
    co_await change({"/auth/phone", HTTPMethod::delete_}, std::nullopt);
}

Task<bool> AccountSecurity::change(APIRequest request, std::optional<QString> expected) {
    const auto done = qScopeGuard([this] { busy = false; });
    failure = QString();
    const auto change = std::make_shared<Change>(*identity.value());
    co_await session->get<PendingWork>().finish(
        [=, session = *session] { return carryOut(session, request, expected, change); });
    identity = change->now;
    if (change->outcome == Change::done)
        co_return true;
    if (change->outcome == Change::outdated) {
        pendingCode = QString();
        failure = tr("Your sign-in details changed. Check the number and try again.");
    } else {
        failure = expected ? tr("Couldn’t verify the number. Try again.") : tr("Couldn’t confirm removal.");
    }
    co_return false;
}

/// Static, because the change has to end even if this object is deleted with its page.
Task<> AccountSecurity::carryOut(Session session, APIRequest request, std::optional<QString> expected,
                                 std::shared_ptr<Change> change) {
    const Log log("AccountSecurity");
    const auto before = change->now;
    try {
        const auto now = co_await identify(session);
        if (now.phone != before.phone || (!expected && !now.canRemove())) {
            change->now = now;
            change->outcome = Change::outdated;
            co_return;
        }
        const auto changed = co_await session.read<Changed>(request);
        if (!session.token() || changed.user.id != before.id || !changed.user.matches(expected))
            throw NetworkError(NetworkError::Kind::invalidResponse);
        change->now = changed.user;
        change->outcome = Change::done;
        co_return;
    } catch (const std::exception& problem) {
        log.error("Phone change failed. Code %1", codeOf(problem));
    }
    // The change may have been made, with only the response lost.
    try {
        change->now = co_await identify(session);
        if (change->now.matches(expected))
            change->outcome = Change::done;
    } catch (const std::exception& problem) {
        log.error("Phone change not confirmed. Code %1", codeOf(problem));
    }
}

#include "moc_AccountSecurity.cpp"
