#include "CreditSettingsModel.h"
#include "Inbox.h"
#include "SignedInUser.h"

#include <QLocale>

namespace {

CreditEntry entry(const QByteArray& json) {
    return decodeJson<CreditEntry>(R"({"id":"00000000-0000-0000-0000-000000000001","amount_atoms":-150,)"
                                   R"("created_at":"",)" +
                                       json + '}',
                                   Keys::snakeCase);
}

} // namespace

TEST(CreditBalance, HasNoUnnecessaryDigits) {
    const QLocale english(QLocale::English, QLocale::UnitedStates);
    const std::pair<qint64, QString> cases[] = {
        {0, "0"},     {1, "0.01"},    {25, "0.25"},           {100, "1"},
        {150, "1.5"}, {-150, "−1.5"}, {12'345'600, "123,456"}};
    for (const auto& [atoms, text] : cases)
        EXPECT_EQ(CreditBalance::format(atoms, english), text);
}

TEST(CreditEntry, HasATitleAndAChat) {
    const struct {
        QByteArray json;
        QString title;
        std::optional<QString> chat;
    } cases[] = {
        {R"("type":"spend","metadata":{"feature":"llm"},"reference_id":"AB")", "Vyn reply", "ab"},
        {R"("type":"spend","metadata":{"feature":"composio_instant"},"reference_id":"AB")", "Paid page", {}},
        {R"("type":"spend","metadata":"odd","reference_id":"")", "Usage", {}},
        {R"("type":"grant_subscription","reference_id":"AB")", "Subscription", {}},
        {R"("type":"SPEND")", "Credit activity", {}},
    };
    for (const auto& [json, title, chat] : cases) {
        EXPECT_EQ(entry(json).title(), title);
        EXPECT_EQ(entry(json).chatID(), chat);
    }
}

TEST(CreditHistory, IgnoresDuplicateEntries) {
    const auto first = entry(R"("type":"refund")");
    auto second = first;
    second.id = QUuid::createUuid();
    CreditHistory history;
    history.append({{first, first}, true});
    history.append({{first, second}, true});
    EXPECT_EQ(history.entries.size(), 2u);
    EXPECT_EQ(history.offset, 4);
    EXPECT_TRUE(history.hasMore);
    history.append({{}, true});
    EXPECT_FALSE(history.hasMore);
}

TEST(CreditSettings, ShowChatNamesOnceLoaded) {
    SignedInUser nora;
    auto& world = nora.service.world;
    const auto chat = nora.service.direct("nora", "hana");
    world.credits.add({.id = ::service::newId(),
                       .account = nora.service.id("nora"),
                       .type = "spend",
                       .created = world.stamp(),
                       .feature = "llm",
                       .chat = chat.toUpper()});
    auto& store = nora.session().get<ChatStore>();
    CreditSettingsModel credits;
    credits.store = &store;
    credits.componentComplete();
    EVENTUALLY(credits.entries.count == 1);
    EXPECT_EQ(credits.entries.at(0).chat, "");
    await(store.inbox.load({}));
    EXPECT_EQ(credits.entries.at(0).chat, store.inbox.chats.value().front().name());

    // The chat opens at its last reading position, as it does from the list of chats.
    credits.openChat(credits.entries.at(0).entry);
    ASSERT_TRUE(store.active.value());
    EXPECT_EQ(store.active->id(), chat);
}

TEST(CreditSettings, KeepTheHistoryDuringAReloadAfterAPurchase) {
    SignedInUser nora;
    auto& world = nora.service.world;
    const auto add = [&] {
        world.credits.add({.id = ::service::newId(),
                           .account = nora.service.id("nora"),
                           .type = "purchase",
                           .created = world.stamp()});
    };
    for (int number = 0; number < 30; ++number)
        add();
    CreditSettingsModel credits;
    credits.store = &nora.session().get<ChatStore>();
    credits.componentComplete();
    EVENTUALLY(credits.entries.count == 20 && credits.balance.value() != "");
    credits.loadHistory();
    EVENTUALLY(credits.entries.count == 30);

    add();
    credits.openPlans();
    credits.reloadAfterPurchase();
    EXPECT_EQ(credits.entries.count, 30);
    EXPECT_NE(credits.balance, "");
    EVENTUALLY(!credits.loadingHistory.running);
    EXPECT_EQ(credits.entries.count, 31);
}
