#include "EmailDraft.h"

#include "ChatDecision.h"

#include <gtest/gtest.h>

namespace {

std::optional<EmailDraft> draft(const QString& details, const QString& action = "gmail.send") {
    return EmailDraft::from({.kind = "approval",
                             .details = details,
                             .fundsSource = "funds@example.com",
                             .protectedAction = ChatDecision::ProtectedAction{.action = action}});
}

} // namespace

TEST(EmailDraftTest, FindsTheMailAfterTheProse) {
    const auto mail = draft("The bill is due.\nI would send:\n"
                            R"({"action": "gmail.send", "account": "elis@example.com", "parameters": {
  "to": ["a@example.com", "b@example.com"], "subject": "Bill", "body": "Hello", "from_name": "Elis",
  "attachments": [{"filename": "bill.pdf"}]}})");
    ASSERT_TRUE(mail);
    EXPECT_EQ(mail->to, "a@example.com, b@example.com");
    EXPECT_EQ(mail->subject, "Bill");
    EXPECT_EQ(mail->sender, "Elis <elis@example.com>");
    EXPECT_EQ(mail->attachments, QStringList("bill.pdf"));
    EXPECT_EQ(mail->context, "The bill is due.");

    const auto windows =
        draft("Due.\r\nI would send:\r\n{\"to\": \"a@example.com\", \"body\": \"Hi\\r\\nElis\"}");
    ASSERT_TRUE(windows);
    EXPECT_EQ(windows->body, "Hi\nElis");
    EXPECT_EQ(windows->context, "Due.");

    // The parameters can also be the whole object.
    const auto bare = draft(R"({"to": "a@example.com", "body": "Hello", "attachments": null})");
    ASSERT_TRUE(bare);
    EXPECT_EQ(bare->sender, "funds@example.com");
    EXPECT_FALSE(bare->subject || bare->context);
}

TEST(EmailDraftTest, RejectsIncompleteAndUnreadableMails) {
    const QString plain = R"({"to": "a@example.com", "body": "Hello"})";
    EXPECT_TRUE(draft(plain, "gmail.reply"));
    EXPECT_FALSE(draft(plain, "Gmail.send"));
    for (const auto* details : {
             "Only prose",
             "{broken",
             R"({"to": "", "body": "Hello"})",
             R"({"to": ["a@example.com", ""], "body": "Hello"})",
             R"({"to": "a@example.com"})",
             R"({"to": "a@example.com", "body": "Hello", "attachments": [{}]})",
             R"({"to": "a@example.com", "body": "Hello", "attachments": "bill.pdf"})",
             // Copies to recipients that couldn't be shown
             R"({"to": "a@example.com", "body": "Hello", "cc": [""]})",
             R"({"to": "a@example.com", "body": "Hello", "bcc": {"email": "b@example.com"}})",
             R"({"action": "gmail.reply", "parameters": {"to": "a@example.com", "body": "Hello"}})",
             R"({"action": "gmail.send", "to": "a@example.com", "body": "Hello"})",
         })
        EXPECT_FALSE(draft(details)) << details;
}
