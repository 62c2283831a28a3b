#include "Clock.h"
#include "Files.h"
#include "Hosts.h"
#include "Json.h"
#include "RunningProgram.h"
#include "VynCLI.h"

#include <QCoreApplication>
#include <QFileInfo>

namespace {

/// A sign-in, as the agent tool reports it.
struct Login {
    struct Account {
        QString name;
        BOOST_DESCRIBE_CLASS(Account, (), (name), (), ())
    };
    struct User {
        QString id;
        BOOST_DESCRIBE_CLASS(User, (), (id), (), ())
    };
    struct BackendAuth {
        bool authenticated;
        BOOST_DESCRIBE_CLASS(BackendAuth, (), (authenticated), (), ())
    };

    /// The profile of the agent tool.
    Account account;
    User user;
    QString endpoint;
    BackendAuth backendAuth;
};
BOOST_DESCRIBE_STRUCT(Login, (), (account, user, endpoint, backendAuth))

/// The service that this program talks to.
QString origin() {
    return "https://" + Hosts::current().api;
}

/// The file that contains the name of the account's profile.
QString accountFile(const VynCLI& cli, const QString& account) {
    return cli.home + "/mac-accounts/" + Files::hashedName(account);
}

/// Removes the profile of a failed sign-in, once no command uses it any more.
class UnfinishedProfile {
public:
    UnfinishedProfile(VynCLI cli, QString name)
        : cli(std::move(cli))
        , name(std::move(name)) {}
    UnfinishedProfile(const UnfinishedProfile&) = delete;
    UnfinishedProfile& operator=(const UnfinishedProfile&) = delete;
    ~UnfinishedProfile() {
        if (!settled && !QCoreApplication::closingDown())
            remove();
    }

    void keep() { settled = true; }
    SharedPromise<QByteArray> remove() {
        settled = true;
        return RunningProgram(
                   cli.call({.arguments = {"logout", "--profile", name}, .timeout = 20s, .detached = true}))
            .output;
    }

private:
    const VynCLI cli;
    const QString name;
    bool settled = false;
};

} // namespace

Task<QString> VynCLI::verifiedProfile(VynCLI cli, QString account, QString name) {
    if (!cli.installed())
        throw Failure(Failure::Kind::missing);
    QStringList arguments{"auth", "--json"};
    if (!name.isEmpty())
        arguments = QStringList{"--profile", name} + arguments;
    const auto answer = co_await run(cli, {.arguments = arguments, .timeout = 20s});
    std::optional<Login> login;
    try {
        login = decodeJson<Login>(answer);
    } catch (const JsonFailure&) {
    }
    if (!login || !login->backendAuth.authenticated || login->user.id != account ||
        (!name.isEmpty() && login->account.name != name) || login->endpoint != origin() ||
        login->account.name.isEmpty() || login->account.name.startsWith('-'))
        throw Failure(Failure::Kind::signIn);
    co_return login->account.name;
}

Task<QString> VynCLI::profile(VynCLI cli, QString account) {
    if (!cli.installed())
        throw Failure(Failure::Kind::missing);
    try {
        if (const auto name = Files::read(accountFile(cli, account)))
            co_return co_await verifiedProfile(cli, account, QString::fromUtf8(*name));
    } catch (const std::exception&) {
        // The person may have signed in to the agent tool outside of this program.
    }
    co_return co_await verifiedProfile(cli, account);
}

Task<> VynCLI::login(VynCLI cli, QString account) {
    const auto id = QUuid::createUuid().toString(QUuid::Id128);
    const auto name = "human:mac" + id;
    const auto unfinished = std::make_shared<UnfinishedProfile>(cli, name);
    std::exception_ptr failure;
    try {
        co_await run(cli, {.arguments = {"--profile", name, "login", "--endpoint", origin()},
                           .timeout = 240s,
                           .loginDefault = "mac-login-" + id,
                           .keeps = unfinished});
        co_await verifiedProfile(cli, account, name);
        checkCancelled();
        const auto file = accountFile(cli, account);
        Files::makeFolder(QFileInfo(file).path());
        Files::write(file, name.toUtf8());
        unfinished->keep();
        co_return;
    } catch (const std::exception&) {
        failure = std::current_exception();
    }
    try {
        co_await unfinished->remove();
    } catch (const std::exception&) {
        // The error of the sign-in is more useful.
    }
    std::rethrow_exception(failure);
}
