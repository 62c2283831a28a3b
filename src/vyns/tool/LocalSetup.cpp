#include "LocalSetup.h"

#include <QUuid>

LocalSetup::LocalSetup(VynCLI cli, Session session)
    : cli(std::move(cli))
    , session(std::move(session)) {}

void LocalSetup::check() {
    start(Checking);
}

void LocalSetup::install() {
    start(Installing);
}

void LocalSetup::signIn() {
    start(SigningIn);
}

void LocalSetup::start(Stage begun) {
    if (task || !session.token())
        return;
    stage = begun;
    error = QString();
    task = scope.start(run(begun));
}

void LocalSetup::cancel() {
    task.reset();
    stage = Checking;
    // Emit this later, because the caller may be about to delete a view or the session.
    QMetaObject::invokeMethod(this, &LocalSetup::cancelled, Qt::QueuedConnection);
}

LocalSetup::Stage LocalSetup::firstStage() const {
    return cli.installed() ? Login : Install;
}

Task<> LocalSetup::performStage(Stage begun) {
    if (begun == SigningIn)
        co_await VynCLI::login(cli, session.account.id);
    if (begun == Installing)
        co_await VynCLI::install(cli);
}

Task<> LocalSetup::run(Stage begun) {
    const auto attempt = QUuid::createUuid().toString(QUuid::WithoutBraces).toUpper();
    try {
        co_await performStage(begun);
    } catch (const std::exception& failure) {
        if (!session.token())
            co_return;
        stage = firstStage();
        error = begun == Installing ? VynCLI::Failure(VynCLI::Failure::Kind::install).description()
                                    : tr("Sign in with the same account you use in Vyn OS.");
        log.error("Local setup %1 failed at %2, code %3", attempt,
                  begun == Installing ? "installing" : "signingIn", codeOf(failure));
        co_return;
    }
    bool ready = false;
    try {
        co_await VynCLI::profile(cli, session.account.id);
        ready = true;
    } catch (const std::exception&) {
        // The reason doesn't matter: the account can't run agents here yet.
    }
    if (!session.token())
        co_return;
    stage = ready ? Ready : firstStage();
    log.info("Local setup %1 ready: %2", attempt, ready);
}

#include "moc_LocalSetup.cpp"
