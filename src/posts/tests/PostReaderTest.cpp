#include "PostReader.h"

#include "NetworkError.h"
#include "QuotedPosts.h"
#include "SignedInUser.h"

using service::Fault;

TEST(PostReaderTest, AWithdrawnPostDisappearsFromAllViews) {
    SignedInUser nora;
    const auto& post =
        nora.service.world.posts.add({.id = service::newId(), .author = nora.service.id("hana")});
    const auto open = [&] {
        auto reader = std::make_unique<PostReader>();
        reader->store = &nora.session().get<ChatStore>();
        reader->post = post.id;
        reader->componentComplete();
        return reader;
    };
    auto& server = nora.service.server;
    const QByteArray route = "/api/v1/posts/{post}";
    const auto first = open(), second = open();
    EVENTUALLY(first->loaded && server.requests("GET", route).size() == 2);
    EXPECT_TRUE(open()->loaded) << "A cached post has to appear immediately.";

    server.fault("GET", route, {.kind = Fault::refused, .status = 503});
    EXPECT_THROW(await(nora.session().get<QuotedPosts>().load(QUuid(post.id))), NetworkError);
    EXPECT_TRUE(first->loaded && !first->failed) << "The cached post has to stay during an outage.";

    server.fault("GET", route, {.kind = Fault::refused, .status = 404});
    first->load();
    EVENTUALLY(first->failed);
    EXPECT_FALSE(first->loaded);
    EXPECT_TRUE(second->failed && !second->loaded) << "All views have to notice that it was withdrawn.";
    EXPECT_EQ(first->entry.value(), NoticePost());
    EXPECT_FALSE(open()->loaded);
}
