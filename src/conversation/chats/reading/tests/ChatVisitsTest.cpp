#include "ChatVisits.h"
#include "ReadingPositions.h"
#include "StoreTest.h"

using Direction = ChatVisits::Direction;

namespace {

/// The user has opened three chats: Hana, Omar, then Ines.
class ChatVisitsTest : public StoreTest {
protected:
    ChatVisitsTest() {
        nora.service.say(ines, "ines", "Hola");
        await(store->inbox.load({}));
        for (const auto& id : {hana, omar, ines})
            store->select(row(id));
    }
    QString shown() const { return store->active.value() ? store->active.value()->id() : QString(); }
    bool go(Direction direction) { return await(store->read_visits()->move(direction)); }

    const QString ines = nora.service.direct("nora", "ines");
    ChatVisits& visits = *store->read_visits();
};

} // namespace

TEST_F(ChatVisitsTest, GoesBackAndForward) {
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), omar);
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), hana);
    EXPECT_FALSE(visits.canGoBack);
    EXPECT_FALSE(go(Direction::back));
    EXPECT_TRUE(go(Direction::forward));
    EXPECT_EQ(shown(), omar);

    // Opening another chat clears the forward history.
    store->select(row(hana));
    EXPECT_FALSE(visits.canGoForward);
}

TEST_F(ChatVisitsTest, RestoresTheScrollPosition) {
    const ReadingPosition left{.message = hey, .inset = 12};
    store->select(row(omar));
    store->session.get<ReadingPositions>().set(omar, left);
    store->select(row(hana));
    store->session.get<ReadingPositions>().set(omar, std::nullopt);
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(store->session.get<ReadingPositions>().at(omar), left);

    // For another place in the same chat, the view has to be created again.
    visits.record();
    store->session.get<ReadingPositions>().set(omar, std::nullopt);
    const int before = visits.revision;
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), omar);
    EXPECT_EQ(visits.revision, before + 1);
}

TEST_F(ChatVisitsTest, RestoresASearch) {
    HistoryQuery query{.text = "hello", .kind = HistoryQuery::Kind::image};
    query.filters.sender = MessageFilters::Sender{"hana", "Hana"};
    visits.search.query = query;
    visits.expanded = true;
    visits.openSearchResult(row(hana), hello);
    visits.clearSearch();
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), ines);
    EXPECT_EQ(visits.search.query.value(), query);
    EXPECT_TRUE(visits.expanded);
    EXPECT_TRUE(go(Direction::forward));
    EXPECT_EQ(shown(), hana);
    EXPECT_EQ(visits.search.query.value(), HistoryQuery());
    EXPECT_FALSE(visits.expanded);

    // The search within a chat.
    const SearchPlace inChat{.query = query, .opened = hello, .row = 3};
    visits.record(inChat);
    store->select(row(omar));
    EXPECT_TRUE(go(Direction::back));
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(visits.takeSearch(hana), inChat);
    EXPECT_FALSE(visits.takeSearch(hana));

    // The contacts must stay visible until the other chat is selected. Otherwise, the previous chat would
    // appear for a moment.
    store->showingContacts = true;
    const auto change = store->showingContacts.addNotifier([&] { EXPECT_EQ(shown(), ines); });
    EXPECT_TRUE(go(Direction::back));
    EXPECT_FALSE(store->showingContacts);
}

TEST_F(ChatVisitsTest, RestoresPlacesWithoutAChat) {
    store->select(std::nullopt);
    while (go(Direction::back))
        ;
    store->select(std::nullopt);
    // The plain inbox isn't added to the history.
    visits.search.setText("  ");
    visits.record();
    EXPECT_FALSE(visits.canGoBack);
    visits.search.setText("h");
    store->select(row(omar));
    visits.clearSearch();
    store->showingContacts = true;
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), "");
    EXPECT_EQ(visits.search.text.value(), "h");
    EXPECT_FALSE(store->showingContacts);
    EXPECT_TRUE(go(Direction::forward));
    EXPECT_TRUE(store->showingContacts);
}

TEST_F(ChatVisitsTest, SkipsUnavailableChats) {
    store->hideChat(row(omar));
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), hana);
}

TEST_F(ChatVisitsTest, FindsAChatThatTheInboxHasNotLoaded) {
    auto rows = store->inbox.chats.value();
    erase_if(rows, [&](const Chat& chat) { return chat.conversationId == omar; });
    store->inbox.chats = rows;
    server().fault("GET", inboxRoute, {.kind = service::Fault::refused, .status = 503});
    EXPECT_FALSE(go(Direction::back));
    EXPECT_EQ(shown(), ines);

    server().removeFault("GET", inboxRoute);
    EXPECT_TRUE(go(Direction::back));
    EXPECT_EQ(shown(), omar);
}

TEST_F(ChatVisitsTest, RemembersTheLastFiftyPlaces) {
    for (int round = 0; round < 30; ++round)
        for (const auto& id : {hana, omar})
            store->select(row(id));
    int places = 0;
    while (go(Direction::back))
        ++places;
    EXPECT_EQ(places, 50);
}
