#include "VaultStore.h"
#include "SignedInUser.h"

#include <gmock/gmock.h>

using service::Fault;

namespace {

class VaultStoreTest : public SignedInUser, public testing::Test {
protected:
    void unlock() {
        await(vault.unlockWithAuthentication([]() -> Task<bool> { co_return true; }));
    }
    QString add(const QString& title, const QJsonObject& more = {}) {
        QJsonObject fields{{"username", "ann"}, {"password", "secret"}};
        for (auto field = more.begin(); field != more.end(); ++field)
            fields[field.key()] = field.value();
        return service.world.vault
            .add({.id = ::service::newId(),
                  .account = service.id("nora"),
                  .kind = "login",
                  .title = title,
                  .fields = fields,
                  .changed = service.world.stamp()})
            .id;
    }
    void edit(const QString& id, const QString& title) {
        const auto& items = vault.items.value();
        VaultDraft draft(*std::ranges::find(items, id, &VaultItem::id));
        draft.title = title;
        vault.draft = draft;
    }
    void write(const QString& title) {
        VaultDraft draft(VaultKind::phone);
        draft.title = title;
        draft.values["number"] = "12345";
        vault.draft = draft;
    }
    std::vector<QString> titles() const {
        std::vector<QString> titles;
        for (const auto& item : vault.items.value())
            titles.push_back(item.title);
        return titles;
    }
    void answer(const QByteArray& body) {
        service.server.fault("GET", "/api/v1/vault-items",
                             {.kind = Fault::refused, .status = 200, .body = body});
    }

    VaultStore& vault = session().get<VaultStore>();
};

using testing::ElementsAre;

} // namespace

TEST_F(VaultStoreTest, OpensForTheOwnerOnly) {
    add("Mine");
    const QString refused = "Vault is locked. Try again to unlock it.";
    await(vault.unlockWithAuthentication([]() -> Task<bool> { co_return false; }));
    EXPECT_FALSE(vault.unlocked || vault.busy);
    EXPECT_EQ(vault.error.value(), refused);
    await(vault.unlockWithAuthentication([]() -> Task<bool> { throw std::runtime_error("broken"); }));
    EXPECT_EQ(vault.error.value(), refused);
    EXPECT_TRUE(service.server.requests("GET", "/api/v1/vault-items").empty());

    // If the vault is locked while the user authenticates, the result comes too late.
    const SharedPromise<bool> late;
    TaskScope scope;
    const auto asking = scope.start([&]() -> Task<> {
        co_await vault.unlockWithAuthentication([&]() -> Task<bool> { co_return co_await late; });
    });
    EVENTUALLY(vault.busy);
    EXPECT_EQ(vault.error.value(), "");
    vault.lock();
    late.resolve(true);
    EVENTUALLY(!asking.isRunning());
    EXPECT_FALSE(vault.unlocked || vault.busy);
    EXPECT_EQ(vault.error.value(), "");

    unlock();
    EXPECT_THAT(titles(), ElementsAre("Mine"));
    session().end();
    EXPECT_FALSE(vault.unlocked);
    EXPECT_TRUE(vault.items.value().empty());
}

TEST_F(VaultStoreTest, LoadsAllRecordsOrNone) {
    for (int count = 0; count < 250; ++count)
        add(QString::number(count));
    unlock();
    EXPECT_EQ(vault.items.value().size(), 250u);
    std::vector<QString> starts;
    for (const auto& request : service.server.requests("GET", "/api/v1/vault-items"))
        starts.push_back(request.parameter("skip"));
    EXPECT_THAT(starts, ElementsAre("0", "100", "200"));

    const auto record = [](const QString& id, const QString& owner) {
        return QStringLiteral(R"({"id":"%1","user_id":"%2","kind":"phone","title":"","fields":{}})")
            .arg(id, owner)
            .toUtf8();
    };
    const auto own = record(::service::newId(), service.id("nora"));
    for (const auto& body :
         {QByteArray(R"({"has_more":true,"items":[]})"),
          R"({"has_more":false,"items":[)" + own + ',' + own + "]}",
          R"({"has_more":false,"items":[)" + record("../7", service.id("nora")) + "]}",
          R"({"has_more":false,"items":[)" + record(::service::newId(), service.id("hana")) + "]}"}) {
        answer(body);
        await(vault.reload());
        EXPECT_TRUE(vault.unavailable && vault.items.value().empty() && !vault.busy);
        EXPECT_EQ(vault.error.value(), "Couldn’t load Vault. Check your connection and try again.");
    }
    write("Mobile");
    await(vault.save());
    EXPECT_TRUE(vault.editing) << "The record may already exist.";
    service.server.removeFault("GET", "/api/v1/vault-items");
    await(vault.reload());
    EXPECT_FALSE(vault.unavailable);
}

TEST_F(VaultStoreTest, RestoresTheDraftAfterUnlocking) {
    const auto old = add("Old");
    unlock();
    edit(old, "Old");
    vault.lock();
    unlock();
    EXPECT_FALSE(vault.editing) << "The draft had no changes.";

    write("Mobile");
    vault.lock();
    EXPECT_FALSE(vault.editing || vault.draft.value());
    unlock();
    ASSERT_TRUE(vault.editing);
    EXPECT_EQ(vault.draft.value()->title, "Mobile");

    // Lock the vault while the draft is being saved.
    vault.startSaving();
    EVENTUALLY(vault.writing);
    vault.lock();
    EVENTUALLY(!vault.busy);
    unlock();
    EXPECT_FALSE(vault.editing) << "The record could be saved twice.";
    EXPECT_THAT(titles(), ElementsAre("Mobile", "Old"));
}

TEST_F(VaultStoreTest, SavesAndDeletesOnceConfirmed) {
    const auto old = add("Old", {{"color", "red"}});
    add("New");
    unlock();
    edit(old, "Older");
    service.server.fault("PUT", "/api/v1/vault-items/{id}", {.kind = Fault::handledThenCut, .times = 1});
    await(vault.save());
    EXPECT_EQ(vault.error.value(), "Couldn’t confirm the save. Your entries are still here.");
    EXPECT_TRUE(vault.editing);
    await(vault.save());
    EXPECT_THAT(titles(), ElementsAre("Older", "New"));
    EXPECT_FALSE(vault.editing || vault.busy || vault.writing);
    EXPECT_EQ(service.world.vault.find(old)->fields["color"], "red")
        << "Fields of other clients have to be kept.";

    write("Mobile");
    service.server.fault("POST", "/api/v1/vault-items", {.kind = Fault::refused, .times = 1});
    await(vault.save());
    EXPECT_EQ(vault.error.value(),
              "Couldn’t confirm the save. Check Vault before trying again to avoid a duplicate.");
    await(vault.save());
    EXPECT_THAT(titles(), ElementsAre("Mobile", "Older", "New"));
    write("Studio");
    service.server.fault("POST", "/api/v1/vault-items", {.kind = Fault::handledThenCut, .times = 1});
    await(vault.save());
    EXPECT_FALSE(vault.editing) << "The record could be saved twice.";
    EXPECT_THAT(titles(), ElementsAre("Studio", "Mobile", "Older", "New"));

    edit(old, "Older");
    const Fault failures[] = {{.kind = Fault::refused, .times = 1},
                              {.kind = Fault::refused, .status = 403, .times = 1},
                              {.kind = Fault::handledThenCut, .times = 1}};
    for (const auto& failure : failures) {
        service.server.fault("DELETE", "/api/v1/vault-items/{id}", failure);
        await(vault.remove());
        EXPECT_EQ(vault.error.value(), "Couldn’t confirm deletion. Check your connection and try again.");
        EXPECT_TRUE(vault.editing);
    }
    EXPECT_FALSE(service.world.vault.find(old));
    await(vault.remove());
    EXPECT_THAT(titles(), ElementsAre("Studio", "Mobile", "New"));
}

TEST_F(VaultStoreTest, FinishesSavingAfterItWasLocked) {
    unlock();
    write("Mobile");
    service.server.fault("POST", "/api/v1/vault-items", {.kind = Fault::held});
    vault.startSaving();
    EVENTUALLY(vault.writing);
    vault.lock();
    EXPECT_TRUE(vault.busy && !vault.unlocked && !vault.editing);
    service.server.removeFault("POST", "/api/v1/vault-items");
    EVENTUALLY(!vault.busy);
    EXPECT_TRUE(vault.items.value().empty() && vault.error.value().isEmpty());
    unlock();
    EXPECT_THAT(titles(), ElementsAre("Mobile"));
}
