#include "VaultDraft.h"
#include "APIRequest.h"
#include "NetworkError.h"

#include <gtest/gtest.h>

namespace {

using Values = std::map<QString, QString>;

VaultItem item(const QByteArray& json) {
    return decodeJson<VaultItem>(R"({"id":"a","user_id":"b","title":"Mine",)" + json + '}', Keys::snakeCase);
}

VaultDraft draft(VaultKind kind, const Values& values) {
    VaultDraft draft(kind);
    draft.title = "Mine";
    draft.values = values;
    return draft;
}

const Values card{{"number", "4000 0000-0000 4417"}, {"expiry", " 12/28 "}};

Values with(Values values, const QString& field, const QString& value) {
    values[field] = value;
    return values;
}

} // namespace

TEST(VaultItem, SummaryContainsNoSecret) {
    const std::pair<QByteArray, QString> cases[] = {
        {R"("kind":"phone","fields":{"number":"+351 910 0123"})", "•••• 0123"},
        {R"("kind":"card","fields":{"number":"4417"})", "Payment card"},
        {R"("kind":"address","fields":{"city":""})", ""},
        {R"("kind":"health_insurance","fields":{"company":"Alma"},"notes":null)", "Alma"},
        {R"("kind":"login","fields":{"websites":["a","b"]})", "Login"}};
    for (const auto& [json, summary] : cases)
        EXPECT_EQ(item(json).summary(), summary);
    EXPECT_THROW(item(R"("kind":"phone","fields":{"number":12})"), JsonFailure);
    EXPECT_THROW(item(R"("kind":"key","fields":{})"), JsonFailure);
}

TEST(VaultDraft, ReportsWhatCannotBeSaved) {
    const QString number = "Check the card number.", expiry = "Use MM/YY for the expiration date.";
    const struct {
        VaultDraft draft;
        QString problem;
    } cases[] = {{draft(VaultKind::card, card), ""},
                 {draft(VaultKind::card, with(card, "number", "4417")), number},
                 {draft(VaultKind::card, with(card, "number", "4417a")), number},
                 {draft(VaultKind::card, with(card, "number", "٤٤١٧٠")), ""},
                 {draft(VaultKind::card, with(card, "expiry", " ")), "Enter expiration (mm/yy)."},
                 {draft(VaultKind::card, with(card, "expiry", "1/28")), expiry},
                 {draft(VaultKind::card, with(card, "expiry", "13/28")), expiry},
                 {draft(VaultKind::card, with(card, "expiry", "00/28")), expiry},
                 {draft(VaultKind::card, with(card, "expiry", "12/2028")), expiry},
                 {draft(VaultKind::card, with(card, "expiry", "12 / 28")), expiry},
                 {draft(VaultKind::login, {{"username", "a"}, {"password", "\n "}}), "Enter password."}};
    for (const auto& [draft, problem] : cases)
        EXPECT_EQ(draft.validation(), problem);

    // An emoji of several code points is one character.
    auto phone = draft(VaultKind::phone, {{"number", "1"}});
    phone.title = QStringLiteral("👩‍🚀").repeated(120);
    EXPECT_EQ(phone.validation(), "");
    for (const auto& title : {phone.title + "a", QStringLiteral("  ")}) {
        phone.title = title;
        EXPECT_EQ(phone.validation(), "Enter a nickname of up to 120 characters.");
    }
    EXPECT_THROW(phone.request(), NetworkError);
}

TEST(VaultDraft, CreatesTheRequestToSaveIt) {
    auto login = draft(VaultKind::login, {{"username", " ann "},
                                          {"password", " two words "},
                                          {"websites", " a.example \n\n\tb.example"},
                                          {"authenticator_key", "  "},
                                          {"color", "red"}});
    login.title = " Mine ";
    login.details = "  ";
    EXPECT_EQ(parseJson(*login.request().body),
              parseJson(R"({"kind":"login","title":"Mine","notes":"  ","fields":{"username":"ann",)"
                        R"("password":" two words ","websites":["a.example","b.example"]}})"));
    EXPECT_EQ(login.request().path, "/vault-items");

    const auto stored = item(
        R"("kind":"card","fields":{"number":"40000","expiry_month":"07","expiry_year":"28","color":"red"})");
    VaultDraft known(stored);
    EXPECT_EQ(known.values["expiry"], "07/28");
    EXPECT_EQ(known.request().path, "/vault-items/a");
    EXPECT_EQ(parseJson(*known.request().body)["fields"],
              parseJson(R"({"number":"40000","expiry_month":"07","expiry_year":"28"})"));
    known.values["security_code"] = "١٢٣";
    EXPECT_EQ(parseJson(*known.request().body)["fields"]["security_code"], "123");
    known.values["security_code"] = "";
    EXPECT_FALSE(known.differsFrom(VaultDraft(stored)));
    known.values["number"] += ' ';
    EXPECT_TRUE(known.differsFrom(VaultDraft(stored)));
}
