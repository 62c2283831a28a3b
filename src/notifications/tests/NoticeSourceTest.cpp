#include "NoticeSource.h"
#include "Notice.h"

#include <gtest/gtest.h>

using Interaction = Notice::Interaction;

TEST(NoticeSource, IsAPersonOrAPost) {
    const QString person = "6F0E7C86-1111-4222-8333-444455556666",
                  post = "0b1f6fe0-1111-4222-8333-444455556666",
                  comment = "cc2f6a00-1111-4222-8333-444455556666";
    const QUuid personID(person), postID(post), commentID(comment);
    using Source = std::optional<NoticeSource>;
    const struct {
        const char* source;
        Interaction interaction;
        QString named;
        Source result;
    } cases[] = {
        {"interaction",
         {.interactionType = "friend_accept", .fromUser = {.id = person}},
         "",
         NoticeSource{NoticeSource::profile, personID, {}}},
        {"interaction", {.interactionType = "friend_accepted", .fromUser = {.id = person}}, "", {}},
        {"interaction", {.interactionType = "referral_joined", .fromUser = {.id = "maya"}}, "", {}},
        {"activity", {.interactionType = "friend_accept", .fromUser = {.id = person}}, "", {}},
        {"interaction",
         {.referenceId = post, .interactionType = "post_comment"},
         comment,
         NoticeSource{NoticeSource::post, postID, commentID}},
        {"interaction",
         {.referenceId = post, .commentId = "first", .interactionType = "post_comment"},
         comment,
         NoticeSource{NoticeSource::post, postID, {}}},
        {"interaction", {.interactionType = "mention"}, comment, {}},
    };
    for (const auto& [source, interaction, named, result] : cases) {
        const Notice notice{.source = source, .data = {{{"comment_id", named}}}, .interaction = interaction};
        EXPECT_EQ(NoticeSource::of(notice), result) << qPrintable(interaction.interactionType);
    }
}
