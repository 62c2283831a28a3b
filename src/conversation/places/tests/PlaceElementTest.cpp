#include "CardElements.h"
#include "SharedCard.h"
#include "SignedInUser.h"
#include "ViewTest.h"

namespace {

const QByteArray mapRoute = "/maps/{zoom}/{column}/{row}";

SharedCard::Place place(const QString& name) {
    return {.id = name, .name = name, .coordinate = {38.7, -9.1}};
}

class PlaceElementTest : protected SignedInUser, public ViewTest {
protected:
    void show(const std::vector<SharedCard>& cards) {
        ViewTest::show(R"(
            Item {
                property alias entries: content.entries
                width: 400
                height: 700
                ChatTheme {
                    id: look
                    appearance: null
                    group: false
                }
                MessageContent {
                    id: content
                    theme: look
                    conversation: null
                    own: false
                    widest: 400
                }
            })",
                       {{"entries", cardElements(cards)}});
    }
};

} // namespace

TEST_F(PlaceElementTest, ShowsOnePlaceAtATime) {
    auto casa = place("Casa");
    casa.address = "Rua do Sol 14, on the second floor, behind the bakery";
    show({{.type = "map",
           .version = 1,
           .id = "a",
           .places = {{casa, place("Jardim")}},
           .initialSelectedPlaceId = "Jardim"}});
    EXPECT_TRUE(named("Jardim") && named("2 / 2") && !named("Next")->isEnabled());
    const auto under = named("Previous")->mapToScene({});
    click(named("Previous"));
    EXPECT_TRUE(named("Casa") && named("1 / 2") && !named("Previous")->isEnabled());
    EXPECT_EQ(named("Previous")->mapToScene({}), under) << "Otherwise, the next click would open the map.";
}

TEST_F(PlaceElementTest, LoadsNoMapForAPlaceWithoutAPosition) {
    show({{.type = "map", .version = 1, .id = "a", .query = "Lunch", .applePlaceIds = {{"I1"}}},
          {.type = "map", .version = 1, .id = "b", .places = {{place("Casa")}}}});
    EXPECT_TRUE(named("Lunch") && named("Casa"));
    EVENTUALLY(!service.server.requests("GET", mapRoute).empty());
    for (const auto& request : service.server.requests("GET", mapRoute)) {
        const double world = std::exp2(request.segment("zoom").toInt());
        EXPECT_LT(request.segment("column").toInt() / world, 0.49) << "west of Greenwich";
    }
}
