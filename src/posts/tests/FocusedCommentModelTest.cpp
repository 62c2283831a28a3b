#include "FocusedCommentModel.h"

#include <gtest/gtest.h>

TEST(FocusedCommentModel, FindsACommentWithoutText) {
    const auto id = QUuid::createUuid();
    FocusedCommentModel comment;
    comment.entry = NoticePost{.discussion = {{{{.id = id, .author = {.displayName = "Maya"}}}}}};
    comment.target = id.toString(QUuid::WithoutBraces);
    comment.load();
    EXPECT_TRUE(comment.found);
    EXPECT_EQ(comment.author, "Maya");
}
