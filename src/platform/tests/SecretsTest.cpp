#include "Secrets.h"
#include "Awaiting.h"
#include "Keyring.h"
#include "TestKeyring.h"

#include <QDirIterator>
#include <QFile>
#include <gtest/gtest.h>

namespace {

using Reason = SecretsFailure::Reason;

const SecretItem session("com.vyn.VynOS.Test", "session");

std::optional<Reason> failureOf(Task<> work) {
    try {
        await(std::move(work));
        return std::nullopt;
    } catch (const SecretsFailure& failure) {
        return failure.reason;
    }
}

Task<> readSession() {
    co_await session.read();
}

void expectEachFailsWith(Reason reason, const std::function<void()>& before = [] {}) {
    before();
    EXPECT_EQ(failureOf(readSession()), reason);
    before();
    EXPECT_EQ(failureOf(session.write("new")), reason);
    before();
    EXPECT_EQ(failureOf(session.remove()), reason);
}

bool standsOnDisk(const QString& folder, const QByteArray& text) {
    QDirIterator files(folder, QDir::Files, QDirIterator::Subdirectories);
    while (files.hasNext()) {
        QFile file(files.next());
        if (file.open(QFile::ReadOnly) && file.readAll().contains(text))
            return true;
    }
    return false;
}

} // namespace

TEST(Secrets, KeepsItemsApartAndUnreadableOnDisk) {
    const TestKeyring keyring;
    const SecretItem other(session.service, "other");
    EXPECT_EQ(await(session.read()), std::nullopt);
    EXPECT_NO_THROW(await(session.remove()));

    QByteArray everyByte;
    for (int i = 0; i < 300'000; ++i)
        everyByte += char(i);
    await(session.write("first"));
    await(session.write("token token token"));
    await(other.write(everyByte));
    EXPECT_EQ(await(session.read()), "token token token");
    EXPECT_EQ(await(other.read()), everyByte);
    EXPECT_FALSE(standsOnDisk(keyring.folder.path(), "token"));

    await(session.remove());
    EXPECT_EQ(await(session.read()), std::nullopt);
    EXPECT_EQ(await(other.read()), everyByte);
}

TEST(Secrets, NeedAPasswordStoreOnTheDesktop) {
    expectEachFailsWith(Reason::missing);
    const TestKeyring keyring;
    EXPECT_EQ(await(session.read()), std::nullopt);
}

TEST(Secrets, AskThePersonToUnlockThem) {
    const TestKeyring keyring;
    await(session.write("old"));
    keyring.lock();
    expectEachFailsWith(Reason::locked, [&] { keyring.expectRefusal(); });

    keyring.expectPassword();
    EXPECT_EQ(await(session.read()), "old");
}

TEST(Secrets, AskThePersonToCreateTheFirstKeyring) {
    const TestKeyring keyring;
    keyring.removeCollection();
    EXPECT_EQ(await(session.read()), std::nullopt);

    const auto write = [] { Keyring::write(session.service, session.account, "token"); };
    keyring.expectRefusal();
    EXPECT_THROW(write(), SecretsFailure);
    // On a busy computer, the simulated password dialog sometimes refuses a question without being told to.
    const auto agree = [&]() -> Task<> {
        keyring.expectPassword();
        write();
        co_return;
    };
    EVENTUALLY(!failureOf(agree()));
    EXPECT_EQ(await(session.read()), "token");
}

TEST(Secrets, AreWrittenInOrderEvenIfTheirTasksHaveEnded) {
    const TestKeyring keyring;
    {
        TaskScope scope;
        for (const auto* text : {"1", "2", "3"})
            scope.start(session.write(text));
        runReadyTasks();
    }
    EXPECT_EQ(await(session.read()), "3");
}
