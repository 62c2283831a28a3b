#include "SharedCard.h"

#include "MessagePart.h"
#include "NetworkError.h"
#include "SharedPart.h"

#include <gtest/gtest.h>

namespace {

SharedCard read(const char* json) {
    return decodeJson<SharedCard>(json, Keys::snakeCase);
}

SharedCard map(std::vector<SharedCard::Place> places) {
    return {.type = "map", .version = 1, .id = "card", .places = std::move(places)};
}

SharedCard::Place place(const QString& id, double latitude = 48.85, double longitude = 2.35) {
    return {.id = id, .name = "Café & Noir", .address = "Rue Haute", .coordinate = {latitude, longitude}};
}

SharedCard::Place named(const QString& name) {
    auto result = place("p");
    result.name = name;
    return result;
}

const SharedCard app{.type = "mini_app", .miniAppId = "ma", .appId = "chess.club", .name = "Chess"};
const SharedCard identified{
    .type = "map", .version = 1, .id = "card", .applePlaceIds = QStringList{"I1", "I2"}};

} // namespace

TEST(SharedCardTest, VersionsAreReadTolerantly) {
    EXPECT_EQ(read(R"({"type": "map", "version": 1})").version, SharedCard::Version(1));
    EXPECT_EQ(read(R"({"type": "mini_app", "version": "1.2"})").version, SharedCard::Version("1.2"));
    for (const auto* other :
         {R"({"type": "map", "version": {}})", R"({"type": "map", "version": 1.5})", R"({"type": "map"})"})
        EXPECT_EQ(read(other).version, std::nullopt) << other;
    EXPECT_EQ(read(R"({"type": "map", "apple_place_ids": ["I"]})").places, std::vector<SharedCard::Place>());
    EXPECT_THROW(read(R"({"type": "map", "places": [{"id": "p"}]})"), JsonFailure);
    EXPECT_THROW(read(R"({"version": 1})"), JsonFailure);
}

TEST(SharedCardTest, DestinationsOfPlaces) {
    const auto links = map({place("p")}).destinations();
    ASSERT_EQ(links.size(), 1);
    EXPECT_EQ(links[0].url.toString(QUrl::FullyEncoded),
              "https://maps.apple.com/?ll=48.85,2.35&q=Caf%C3%A9%20%26%20Noir");
    EXPECT_EQ(links[0].title, "Café & Noir");
    EXPECT_EQ(links[0].subtitle, "Rue Haute");

    std::vector<SharedCard::Place> many;
    for (int number = 0; number < 20; ++number)
        many.push_back(place(QString::number(number)));
    EXPECT_EQ(map(many).destinations().size(), 20);
    many.push_back(place("one more"));
    const std::vector<SharedCard> unusable = {
        map(many),
        map({}),
        map({place("p"), place("p")}),
        map({place("")}),
        map({named(" ")}),
        map({place("p", 90.5)}),
        map({place("p", qQNaN())}),
        {.type = "map", .id = "card", .places = {{place("p")}}},
        {.type = "map", .version = "1", .id = "card", .places = {{place("p")}}},
        {.type = "map", .version = 1, .places = {{place("p")}}},
        {.type = "poem", .version = 1, .id = "card"}};
    for (const auto& card : unusable)
        EXPECT_TRUE(card.destinations().empty()) << &card - unusable.data();
    EXPECT_FALSE(map({place("p", 90, -180)}).destinations().empty());
}

TEST(SharedCardTest, DestinationsOfIdentifiedPlaces) {
    auto card = identified;
    EXPECT_EQ(card.title(), "Apple Maps");
    EXPECT_EQ(card.equivalent(), "Apple Maps — Place 1\nhttps://maps.apple.com/place?place-id=I1\n\n"
                                 "Apple Maps — Place 2\nhttps://maps.apple.com/place?place-id=I2");
    card.initialSelectedPlaceId = "I2";
    EXPECT_EQ(card.selected(), 1);
    card.places = {place("p")};
    EXPECT_TRUE(card.destinations().empty());
    card.places.reset();
    card.applePlaceIds = QStringList{"I1", "I1"};
    EXPECT_TRUE(card.destinations().empty());
}

TEST(SharedCardTest, DestinationsOfApps) {
    EXPECT_TRUE(app.destinations().front().url.path().endsWith("/explore/apps/chess.club"));
    EXPECT_EQ(app.equivalent(), "Chess");
    for (const auto* slug : {".club", "a/b", "a b", "", "a\n"}) {
        auto card = app;
        card.appId = slug;
        EXPECT_TRUE(card.destinations().empty()) << slug;
    }
    auto invitation = app;
    invitation.name = "";
    invitation.roomId = "r";
    invitation.description = "Play";
    EXPECT_EQ(invitation.destinations().front().title, "Mini app");
    EXPECT_EQ(invitation.destinations().front().subtitle, "Invitation unavailable on this computer");
}

TEST(SharedCardTest, CaptionIsEmptyIfACardShowsTheSameText) {
    EXPECT_EQ(caption({map({place("p")}), app}, "Chess"), "");
    EXPECT_EQ(caption({app}, "chess"), "chess");
    EXPECT_EQ(
        caption({map({place("p")})}, map({place("p")}).equivalent().normalized(QString::NormalizationForm_D)),
        "");
    auto bar = named("Joe's (bar)");
    bar.address.reset();
    bar.coordinate = {48, 2.5};
    EXPECT_EQ(caption({map({bar})}, "Joe's (bar)\nhttps://maps.apple.com/?ll=48.0,2.5&q=Joe's%20(bar)"), "")
        << "as another program writes it";
}

TEST(SharedPartTest, ForwardedParts) {
    const auto textPart = [](const QString& text) { return QJsonObject{{"type", "text"}, {"text", text}}; };
    const auto part = [](const char* type, const QString& text = {}) {
        return SharedPart(MessagePart{.type = type, .text = text});
    };
    const QJsonObject one{{"media_id", "1"}}, two{{"media_id", "2"}};
    const auto mapPart = toJson(map({place("p")}), Keys::snakeCase).toObject();
    const auto appPart = toJson(app, Keys::snakeCase).toObject();
    using Parts = std::vector<QJsonObject>;

    EXPECT_EQ(forwarded({part("text", "Hi"), map({place("p")}), part("image"), part("voice")},
                        {.text = "own", .images = {one}}),
              (Parts{textPart("Hi"), mapPart, one}));
    EXPECT_EQ(forwarded({app}, {}), (Parts{textPart("Chess"), appPart}));
    EXPECT_EQ(forwarded({map({place("p")})}, {}), (Parts{mapPart, textPart(map({place("p")}).equivalent())}));
    EXPECT_EQ(forwarded({map({place("p")})}, {.text = "own"}), (Parts{textPart("own"), mapPart}));
    EXPECT_EQ(forwarded({part("text", " ")}, {.text = "own"}), (Parts{textPart("own"), textPart(" ")}));
    EXPECT_EQ(forwarded({part("image"), part("image_content")}, {.images = {one}}), Parts{one});
    EXPECT_EQ(forwarded({}, {.images = {one, two}}), (Parts{one, two}));
    EXPECT_EQ(forwarded({part("text", "hi @All, a@all @allie")}, {.group = true}),
              Parts{textPart("hi ＠All, a@all @allie")});
    EXPECT_EQ(forwarded({part("text", "hi @all")}, {}), Parts{textPart("hi @all")});
    EXPECT_THROW(forwarded({map({})}, {}), NetworkError);
}
