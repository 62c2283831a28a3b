#include "SavedPosts.h"

#include "Inbox.h"
#include "SampleWorld.h"
#include "SignedInUser.h"
#include "ViewTest.h"

#include <QtTest>

namespace {

/// Elis has saved one post of Inês and one of Felix.
class SavedPostsTest : public ViewTest {
protected:
    SavedPostsTest() {
        store.attachWindow();
        EVENTUALLY(store.inbox.loaded);
    }
    ~SavedPostsTest() override { show("Item {}"); }

    /// Lets Elis save this number of her own posts.
    void keep(int count) {
        const auto id = elis.service.id("elis");
        for (int number = 0; number < count; ++number)
            elis.service.world.posts.add({.id = service::newId(), .author = id}).saved[id] =
                elis.service.world.stamp(std::chrono::seconds(-number));
    }

    SignedInUser elis{"elis", [](Service& service) { service::populate(service); }};
    ChatStore& store = elis.session().get<ChatStore>();
};

} // namespace

TEST_F(SavedPostsTest, CanBeReadSentAndRemoved) {
    show("SavesContent { focus: true; width: 780; height: 550 }", {{"store", QVariant::fromValue(&store)}});
    click(named("Posts"));
    EVENTUALLY(named("Inês Duarte") && named("Felix Berg"));
    click(named("Inês Duarte"));
    EVENTUALLY(named("The middle one, without a doubt."));

    const auto tomas = elis.service.direct("elis", "tomas");
    const auto before = elis.service.chats.history(tomas).size();
    click(named("Send to Chat"));
    EVENTUALLY(named("Tomás Rey"));
    click(named("Tomás Rey"));
    press(Qt::Key_Return);
    EVENTUALLY(elis.service.chats.history(tomas).size() == before + 1);
    const auto* sent = elis.service.chats.history(tomas).back();
    EXPECT_EQ(sent->metadata["quote"]["kind"].toString(), "post");
    EVENTUALLY(!named("Tomás Rey"));

    // The post also disappears from the list if another one is selected by then.
    click(named("Remove from Saves"));
    click(named("Felix Berg"));
    EVENTUALLY(!named("Inês Duarte"));
    EXPECT_TRUE(named("Felix Berg"));
}

TEST_F(SavedPostsTest, ArrowKeysScrollToTheSelectedPost) {
    keep(18);
    show("SavesContent { focus: true; width: 780; height: 550 }", {{"store", QVariant::fromValue(&store)}});
    click(named("Posts"));
    EVENTUALLY(named("Elis Moreau"));
    click(named("Search Saves"));
    for (int step = 0; step < 16; ++step)
        press(Qt::Key_Down);
    const auto isInSight = [this] {
        QQuickItem* row = nullptr;
        QMetaObject::invokeMethod(focused()->property("rows").value<QQuickItem*>(), "itemAtIndex",
                                  Q_RETURN_ARG(QQuickItem*, row),
                                  Q_ARG(int, focused()->property("reached").toInt()));
        return row && row->property("chosen").toBool() && row->mapToScene({0, row->height()}).y() <= 550;
    };
    EVENTUALLY(isInSight());

    // After a post was removed by keyboard, the list has the focus.
    EVENTUALLY(named("Remove from Saves"));
    press(Qt::Key_Tab);
    EXPECT_EQ(focusName(), "Remove from Saves");
    press(Qt::Key_Space);
    EVENTUALLY(!named("Remove from Saves"));
    press(Qt::Key_Down);
    EVENTUALLY(isInSight());
}

TEST_F(SavedPostsTest, AreLoadedInPagesWithoutDuplicates) {
    keep(25);
    SavedPosts posts;
    posts.store = &store;
    posts.componentComplete();
    EVENTUALLY(!posts.loading);
    EXPECT_EQ(posts.rows.rowCount(), 20);
    EXPECT_TRUE(posts.more);
    posts.load();
    EVENTUALLY(!posts.loading);
    EXPECT_EQ(posts.rows.rowCount(), 27);
    EXPECT_FALSE(posts.more);
}
