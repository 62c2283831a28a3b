#include "ContactsStore.h"

#include "APIRequest.h"
#include "ChatEvents.h"
#include "ContactsRefresher.h"
#include "NetworkError.h"
#include "SignedInUser.h"

#include <QTest>
#include <gmock/gmock.h>

using service::Fault;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

const QByteArray peopleRoute = "/api/v1/contacts/people";
const QByteArray settingsRoute = "/api/v1/permissions/accounts/{account}/settings";
const QByteArray settingRoute = "/api/v1/permissions/accounts/{account}/settings/{other}";

class ContactsStoreTest : public testing::Test {
protected:
    void befriend(const std::vector<QString>& names) {
        for (const auto& name : names)
            service().contacts.connect(service().id("nora"), service().id(name));
    }
    void ask(const QString& name) { service().contacts.ask(service().id(name), service().id("nora")); }

    /// Switches to another list like `ContactsListViewModel`.
    void show(ContactsStore::Directory tab) {
        store->tab = tab;
        store->reset();
        await(store->load({}));
    }
    void search(const QString& text) {
        store->search = text;
        store->searchChanged();
    }
    void choose(const QString& name) {
        for (const auto& contact : store->contacts.value())
            if (contact.person.name() == name)
                store->selected = contact.person;
    }
    void perform(ContactAction action) { await(store->perform(action, store->selected.value().value())); }

    std::vector<QString> shown() const {
        std::vector<QString> names;
        for (const auto& contact : store->displayed())
            names.push_back(contact.person.name());
        return names;
    }
    QString selected() const { return store->selected.value() ? store->selected.value()->name() : QString(); }
    size_t requests(const QByteArray& method, const QByteArray& route) {
        return service().server.requests(method, route).size();
    }
    Service& service() { return nora.service; }

    using Directory = ContactsStore::Directory;

    SignedInUser nora;
    std::shared_ptr<ContactsStore> store = makeSharedDeletedLater<ContactsStore>(nora.session());
};

} // namespace

TEST(ContactActionTest, AnswersNeedAValidRequest) {
    const Person hana{.id = "ha/na"}, scout{.id = "scout", .kind = "agent"};
    const ContactRequest request{.id = "1", .requestId = "r", .contact = {.person = hana}};
    EXPECT_EQ(requestFor(ContactAction::accept, hana, request).path, "/contacts/requests/ha%2Fna");
    EXPECT_EQ(requestFor(ContactAction::add, scout).path, "/permissions/vyns/scout/requests");
    EXPECT_EQ(requestFor(ContactAction::add, {.id = "r2", .kind = "ai_resident"}).path,
              "/contacts/people/r2/connect");
    auto empty = request;
    empty.requestId = "";
    for (const auto action : {ContactAction::accept, ContactAction::decline, ContactAction::cancel}) {
        EXPECT_THROW(requestFor(action, hana), NetworkError);
        EXPECT_THROW(requestFor(action, hana, empty), NetworkError);
        EXPECT_THROW(requestFor(action, scout, request), NetworkError);
    }
}

TEST_F(ContactsStoreTest, ReloadsAllPagesThatWereShown) {
    std::vector<QString> names;
    for (int number = 100; number < 220; ++number)
        names.push_back("Friend " + QString::number(number));
    befriend(names);
    await(store->load({}));
    EXPECT_TRUE(store->more);
    await(store->load({.append = true}));
    await(store->load({.append = true}));
    EXPECT_EQ(shown().size(), 120u);
    EXPECT_FALSE(store->more);
    EXPECT_EQ(requests("GET", peopleRoute), 3u);
    await(store->load({}));
    EXPECT_EQ(shown().size(), 120u);
    EXPECT_EQ(requests("GET", peopleRoute), 6u);
}

/// When a click brings the window to the front, the list starts to reload before the click is handled.
TEST_F(ContactsStoreTest, CanBeUsedDuringABackgroundReload) {
    std::vector<QString> names;
    for (int number = 100; number < 160; ++number)
        names.push_back("Friend " + QString::number(number));
    befriend(names);
    auto& server = service().server;
    server.fault("GET", peopleRoute, {.kind = Fault::refused, .status = 500, .times = 1});
    await(store->load({}));
    ASSERT_NE(store->error, "");

    TaskScope scope;
    const auto readHeld = [&](ContactsStore::Load what) {
        server.fault("GET", peopleRoute, {.kind = Fault::held});
        scope.start(store->load(what));
        runReadyTasks();
    };
    readHeld({.quiet = true});
    EXPECT_NE(store->error, "");
    EXPECT_FALSE(store->loading);
    server.removeFault("GET", peopleRoute);
    EVENTUALLY(store->error == "" && shown().size() == 50);

    // Events don't cancel the load of the next page. The list is reloaded after it.
    readHeld({.quiet = true});
    scope.start(store->load({.append = true}));
    befriend({"Ada"});
    scope.start(store->load({.quiet = true}));
    server.removeFault("GET", peopleRoute);
    EVENTUALLY(!store->loading && shown().size() == 61);
}

TEST_F(ContactsStoreTest, SearchesLocallyBeforeTheServiceResponds) {
    befriend({"Inês Duarte", "Hana Ito", "Omar"});
    await(store->load({}));
    choose("Omar");
    search("ines");
    EXPECT_THAT(shown(), ElementsAre("Inês Duarte"));
    EXPECT_TRUE(store->loading);
    EXPECT_EQ(selected(), "");

    ManualClock clock;
    TaskScope scope;
    const auto before = requests("GET", peopleRoute);
    scope.start(store->load({}));
    runReadyTasks();
    clock.advance(200ms);
    // Only the service can find people by username.
    search("hana.ito");
    EXPECT_THAT(shown(), IsEmpty());
    scope.start(store->load({}));
    runReadyTasks();
    clock.advance(250ms);
    EVENTUALLY(!store->loading);
    EXPECT_THAT(shown(), ElementsAre("Hana Ito"));
    EXPECT_EQ(requests("GET", peopleRoute), before + 1);

    search("");
    EXPECT_EQ(shown().size(), 3u);
}

TEST_F(ContactsStoreTest, FindsAndAddsNewContacts) {
    service().person("Omar Haddad");
    const auto connected = service().agent("Scout", "nora").id;
    store->search = "  @nora ";
    show(Directory::search);
    EXPECT_THAT(shown(), IsEmpty());
    store->search = " @omar";
    await(store->load({}));
    ASSERT_THAT(shown(), ElementsAre("Omar Haddad"));

    choose("Omar Haddad");
    perform(ContactAction::add);
    EXPECT_EQ(store->status, ContactsStore::RequestStatus::sent);
    EXPECT_THAT(shown(), ElementsAre("Omar Haddad"));
    // If the person has already sent a request, adding them accepts it.
    ask("ravi");
    store->search = "ravi";
    await(store->load({}));
    choose("Ravi");
    perform(ContactAction::add);
    EXPECT_EQ(store->status, ContactsStore::RequestStatus::connected);
}

TEST_F(ContactsStoreTest, OpensTheNextRequestAfterAnAnswer) {
    for (const auto* name : {"hana", "omar", "ines"})
        ask(name);
    show(Directory::received);
    await(store->refreshCount());
    EXPECT_EQ(store->requestCount, 3);
    const auto order = shown();
    choose(order[1]);
    perform(ContactAction::accept);
    EXPECT_EQ(selected(), order[2]);
    EXPECT_EQ(store->requestCount, 2);
    perform(ContactAction::decline);
    EXPECT_EQ(selected(), order[0]);

    // This request has been answered on another device.
    service().contacts.close(
        *service().contacts.openRequest(store->selected.value()->id, service().id("nora")), "declined");
    perform(ContactAction::accept);
    EXPECT_NE(store->actionError, "");
    EXPECT_THAT(shown(), IsEmpty());
    EXPECT_EQ(store->requestCount, 0);
    EXPECT_EQ(selected(), "");
}

TEST_F(ContactsStoreTest, ReportsNoErrorIfOnlyTheResponseIsLost) {
    befriend({"zoe"});
    for (const auto* name : {"hana", "omar"})
        ask(name);
    service().contacts.ask(service().id("nora"), service().id("ines"));
    service().person("paul");
    const struct {
        Directory list;
        const char* name;
        ContactAction action;
        const char* method;
        QByteArray route;
        const char* standing;
    } cases[] = {
        {Directory::received, "Hana", ContactAction::accept, "POST", "/contacts/requests/{id}", "connected"},
        {Directory::received, "Omar", ContactAction::decline, "POST", "/contacts/requests/{id}", ""},
        {Directory::sent, "Ines", ContactAction::cancel, "POST", "/permissions/requests/{request}/withdraw",
         ""},
        {Directory::people, "Zoe", ContactAction::remove, "POST", "/permissions/contacts/{id}/disconnect",
         ""},
        {Directory::people, "Hana", ContactAction::block, "POST", "/users/{id}/block", "blocked"},
        {Directory::blocked, "Hana", ContactAction::unblock, "DELETE", "/users/{id}/block", "connected"},
        {Directory::search, "Paul", ContactAction::add, "POST", "/contacts/people/{id}/connect",
         "request_pending"},
    };
    for (const auto& [list, name, action, method, route, standing] : cases) {
        store->search = list == Directory::search ? name : "";
        show(list);
        // With `Fault::cut`, the service hasn't carried out the action, so there has to be an error message.
        for (const auto kind : {Fault::cut, Fault::handledThenCut}) {
            choose(name);
            service().server.fault(method, "/api/v1" + route, {.kind = kind, .times = 1});
            store->actionError = QString();
            perform(action);
            EXPECT_EQ(store->actionError.value().isEmpty(), kind == Fault::handledThenCut) << name;
        }
        EXPECT_EQ(service().contacts.status(service().id("nora"), service().id(name)).value_or(""), standing)
            << name;
    }
    EXPECT_EQ(store->status, ContactsStore::RequestStatus::sent);
}

TEST_F(ContactsStoreTest, FiltersRequestsByNameAndUsername) {
    ask("Hana Ito");
    ask("omar");
    show(Directory::received);
    const auto before = requests("GET", "/api/v1/contacts/requests");
    for (const auto& [text, found] :
         {std::pair("ITO", "Hana Ito"), std::pair("@omar", "Omar"), std::pair("@hana.", "Hana Ito")}) {
        search(text);
        EXPECT_THAT(shown(), ElementsAre(found)) << text;
    }
    EXPECT_EQ(store->serverQuery(), "");
    EXPECT_EQ(requests("GET", "/api/v1/contacts/requests"), before);
}

TEST_F(ContactsStoreTest, BlockedContactsLeaveTheList) {
    befriend({"hana", "omar"});
    await(store->load({}));
    choose("Hana");
    const auto hana = *store->selected.value();
    store->start(ContactAction::block, hana);
    store->start(ContactAction::remove, hana);
    EVENTUALLY(!store->pending && !store->selected.value());
    EXPECT_THAT(shown(), ElementsAre("Omar"));
    EXPECT_TRUE(service().contacts.areContacts(service().id("nora"), service().id("hana")))
        << "Only one action runs at a time.";
    search("");
    EXPECT_THAT(shown(), ElementsAre("Omar"));
    show(Directory::blocked);
    choose("Hana");
    perform(ContactAction::unblock);
    EXPECT_THAT(shown(), IsEmpty());
}

TEST_F(ContactsStoreTest, KeepsTheListIfAReloadFails) {
    befriend({"hana"});
    await(store->load({}));
    service().server.fault("GET", peopleRoute, {.kind = Fault::refused, .status = 503});
    await(store->load({}));
    EXPECT_NE(store->error, "");
    EXPECT_FALSE(store->loading);
    EXPECT_THAT(shown(), ElementsAre("Hana"));
    service().server.removeFault("GET", peopleRoute);
    await(store->load({}));
    EXPECT_EQ(store->error, "");
}

TEST_F(ContactsStoreTest, ShowsPreferencesOnceTheyAreConfirmed) {
    befriend({"hana", "omar", "zoe"});
    await(store->load({}));
    await(store->refreshPreferences());
    const auto zoe = service().id("zoe");
    const auto change = [&](const ContactEdit& edit) { await(store->apply(edit, zoe)); };
    change(ContactEdit(ContactSetting::starred, true));
    EXPECT_EQ(requests("PATCH", settingRoute), 0u) << "No contact is selected.";

    choose("Zoe");
    store->start(ContactEdit(ContactSetting::starred, true), zoe);
    runReadyTasks();
    EXPECT_TRUE(store->savingPreferences);
    EXPECT_FALSE(store->preferences.value().at(zoe).starred);
    EVENTUALLY(!store->savingPreferences);
    EXPECT_THAT(shown(), ElementsAre("Zoe", "Hana", "Omar"));
    change(ContactEdit(ContactSetting::starred, true));
    EXPECT_EQ(requests("PATCH", settingRoute), 1u);
    change(ContactSharingLevel::sensitive);
    EXPECT_EQ(store->preferences.value().at(zoe).sharingLevel, ContactSharingLevel::sensitive);

    // The service has saved the change, but its response is lost.
    service().server.fault("PATCH", settingRoute, {.kind = Fault::handledThenCut});
    change(ContactEdit(ContactSetting::hideMyPosts, true));
    EXPECT_TRUE(store->preferences.value().at(zoe).hideMyPosts);
    EXPECT_EQ(store->actionError,
              "Couldn’t confirm the change. Check the current setting before trying again.");

    service().server.fault("GET", settingsRoute, {.kind = Fault::refused, .status = 503});
    await(store->refreshPreferences());
    EXPECT_TRUE(store->preferenceError);
    EXPECT_TRUE(store->preferences.value().at(zoe).starred);
}

TEST(ContactPreferencesTest, OnlyAvailableContactsCanBeChanged) {
    const auto row = [](const QString& id, const QJsonObject& more) {
        QJsonObject row{{"account_user_id", "nora"}, {"other_account", QJsonObject{{"user_id", id}}},
                        {"is_contact", true},        {"can_edit", true},
                        {"sharing_level", "basics"}, {"starred", false},
                        {"messages_only", false},    {"hide_my_posts", false},
                        {"hide_their_posts", false}};
        for (const auto& key : more.keys())
            row[key] = more[key];
        return row;
    };
    const QJsonArray rows{
        row("hana", {{"blocked_by_account", true}}),
        row("hana", {{"starred", true}}),
        row("omar", {{"is_contact", false}}),
        row("ines", {{"can_edit", false}}),
        row("paul", {{"account_user_id", "atlas"}}),
        row("zoe", {{"other_account", QJsonObject{{"user_id", "zoe"}, {"available", false}}}})};
    const auto read = [](const QJsonArray& rows) {
        return fromJson<ContactPreferencesPage>(QJsonValue(QJsonObject{{"rows", rows}}), Keys::snakeCase);
    };
    const auto editable = read(rows).editable("nora");
    ASSERT_EQ(editable.size(), 1u);
    EXPECT_TRUE(editable.at("hana").starred);
    EXPECT_THROW(read({row("hana", {{"sharing_level", "all"}})}), JsonFailure);
}

TEST_F(ContactsStoreTest, EventsDuringALoadCauseOneReload) {
    befriend({"Ada"});
    service().server.fault("GET", peopleRoute, {.kind = Fault::delayed, .span = 20ms});
    // A contact request causes two events: one for the request, and one for its notification.
    for (int event = 0; event < 2; ++event) {
        store->startLoading({.quiet = true});
        runReadyTasks();
    }
    EVENTUALLY(shown().size() == 1);
    QTest::qWait(200);
    EXPECT_EQ(requests("GET", peopleRoute), 2u);
}

/// Each message in a chat that isn't open causes an `inbox.updated` event.
TEST_F(ContactsStoreTest, ShowsNewContactsDespiteConstantEvents) {
    ContactsRefresher refresher;
    refresher.directory = store.get();
    refresher.shown = true;
    service().server.fault("GET", peopleRoute, {.kind = Fault::delayed, .span = 50ms});
    befriend({"Ada"});
    int events = 0;
    while (shown().empty() && events < 200) {
        Q_EMIT nora.session().get<ChatEvents>().received(ChatEvent("inbox.updated"));
        QTest::qWait(5);
        ++events;
    }
    EXPECT_THAT(shown(), ElementsAre("Ada"));
    EXPECT_LT(requests("GET", peopleRoute), 4u) << events << " events";
}
