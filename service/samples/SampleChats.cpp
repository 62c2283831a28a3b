#include "AgentActs.h"
#include "AgentAnswers.h"
#include "ArtifactPages.h"
#include "Forwarding.h"
#include "KeptFiles.h"
#include "Pictures.h"
#include "SampleAreas.h"
#include "SampleTalk.h"
#include "SmallTalk.h"
#include "Stickers.h"

#include <random>

namespace service {

using namespace std::chrono_literals;

namespace {

class SampleChats {
public:
    explicit SampleChats(Service& service)
        : service(service)
        , files(service.world) {}

    void build() {
        makeStickers();
        makePages();
        makeLaunchWeek();
        makeAtlas();
        makeMaya();
        makeInes();
        makeTomas();
        makeBookClub();
        makeLedger();
        makeOskar();
        makeHana();
    }

private:
    using Ago = SampleTalk::Ago;

    /// Maya has all stickers, and Elis all except for the last three.
    void makeStickers() {
        for (const auto* name : {"yes", "on-it", "thanks", "heart", "rocket", "sun", "mug", "plant", "tram",
                                 "book", "ferry", "cat"}) {
            const auto png = SampleFiles::read(QStringLiteral("stickers/%1.png").arg(name));
            stickers[name] = makeSticker(service.world, service.id("maya"), png).id;
            if (stickers.size() <= 9)
                collectSticker(service.world, service.id("elis"), stickers[name]);
        }
    }

    void makePages() {
        service.world.pages.add({.id = cafe,
                                 .title = "The Lighthouse Café",
                                 .description = "Breakfast by the water, every day from eight.",
                                 .picture = files["photos/lighthouse.jpg"].id,
                                 .siteName = "Lighthouse Café"});
        service.world.songs.add({.id = "9000000001",
                                 .title = "Harbour Lights",
                                 .artist = "The Night Ferry",
                                 .cover = files["photos/night-lake.jpg"].id,
                                 .clip = files["Whistled tune.m4a"].id});
        service.world.pages.add({.id = concert,
                                 .title = "The Night Ferry, live on the river",
                                 .picture = files["photos/bridge.jpg"].id,
                                 .siteName = "YouTube"});
        service.world.pages.add({.id = band,
                                 .title = "The Night Ferry on X",
                                 .description =
                                     "The second night is sold out. If you have no ticket, look out "
                                     "for a small boat with a loud drummer.",
                                 .siteName = "X",
                                 .authorName = "The Night Ferry",
                                 .authorHandle = "nightferry"});
        service.world.pages.add({.id = quay,
                                 .title = "Cais do Ferry",
                                 .description = "Rua da Cintura do Porto, 1200 Lisboa",
                                 .picture = files["photos/city.jpg"].id});
    }

    void makeLaunchWeek() {
        launch = service.group("Launch week", {"maya", "tomas", "scout", "elis"});
        auto talk = begin(launch);
        talk.say("maya", 76h, "New room for the launch. Everything about *Thursday* goes here 🚀");
        talk.say("tomas", 76h - 90s, "Good idea. I’ll do the release notes.");
        const auto list = talk.say(
            "elis", 76h - 160s,
            "And I’ll keep the list:\n\n- [x] Texts\n- [x] Prices\n- [ ] Sign-ups\n- [ ] Release notes");
        service.world.messages.edit(list).pinned = true;
        talk.say("scout", 52h, "Good morning! Overnight run: **412 of 412** checks passed.");
        talk.say("elis", 52h - 4min, "That’s how I like to start the day.");
        const auto pictures = talk.sendPhotos("tomas", 50h, {"mugs.jpg", "desk.jpg", "poster.jpg"},
                                              "Three pictures for the first page. Which one?");
        talk.react(pictures, "😍", {"maya", "elis"});
        talk.say("maya", 50h - 3min, "The mugs! The poster can go on the second page.", {.parent = pictures});
        talk.say("elis", 50h - 5min, "The mugs, too.", {.parent = pictures});
        talk.sendFile("elis", 49h, "file", "Launch budget.csv");
        talk.sendFile("tomas", 48h, "file", "Launch photos.zip");
        talk.say("tomas", 28h, "Small delay with the samples, Inês is on it. Everything else is on time.");
        talk.say("maya", 17h + 31min, "Sign-ups are live on staging. Can someone test them?");
        const auto found = talk.say("scout", 1h + 54min,
                                    "Ran 500 sign-ups. Six timed out, and this fixes it:\n\n"
                                    "```yaml\ndatabase:\n  pool: 20     # was 5\n```");
        talk.say("elis", 1h + 52min, "Good catch. Please put it on staging.", {.parent = found});
        talk.say("elis", 1h + 52min - 20s, "Then we are ready for Thursday.");
        const auto pdf =
            asPdf("Release notes 2.4",
                  {"Sign-ups finish in half the time.", "Search finds names with and without accents.",
                   "Photos open where you left them."},
                  drawLandscape(7, {900, 450}));
        const auto& notes = keepAttachment(
            service.world, {.id = newId(), .name = "Release notes 2.4.pdf", .type = "application/pdf"}, pdf);
        const auto file = talk.post("tomas", 3min, mediaContent("file", notes));
        talk.react(file, "🎉", {"elis", "maya", "scout"});
        talk.react(file, "👀", {"maya"});
        talk.say("elis", 1min, "Reading them now, thanks!");
        talk.everyoneReads();
        talk.pin();
    }

    void makeAtlas() {
        auto talk = begin(service.direct("elis", "atlas"));
        talk.say("elis", 25h, "Can you find me a train to Hamburg on Friday? Before ten, if possible.");
        talk.say("atlas", 25h - 20s, answerTo("train"));
        talk.say("elis", 24h, "The 07:34 looks good. Maya’s coming along.");
        talk.say("atlas", 24h - 15s, "Noted: two people, Friday, 07:34. I’ll ask before I pay.");
        const auto speak = [&](const QString& author, int second, const QString& words) {
            const QJsonObject fragment{{"speaker", author == u"atlas" ? "assistant" : "user"},
                                       {"delta", words},
                                       {"start_ms", second * 1000}};
            talk.post(
                author, 23h + 30min - Ago(second),
                {{"content_type", "voice_transcript"}, {"session_id", "hamburg"}, {"fragment", fragment}});
        };
        speak("elis", 2, "Is there a quiet carriage on that train?");
        speak("atlas", 7, "There is, at the end of it. Two seats by the window are free.");
        speak("elis", 75, "Take those, please, and look for a hotel near the station.");
        speak("atlas", 81, "I’ll write to you when I have found three.");
        talk.ask("atlas", 23h,
                 pageContent(service.world, service.person("atlas"), talk.conversation().id,
                             "Hotels in Hamburg",
                             choicePage("Hotels in Hamburg", "One night, two rooms, near the station.",
                                        {{"Harbour House", "Quiet rooms over the water", "€140"},
                                         {"Station Inn", "Two minutes from the train", "€96"},
                                         {"The Lamp Factory", "Breakfast until noon", "€118"}})));
        talk.everyoneReads();
        auto question = approval(service.person("atlas"), "Book two train seats?",
                                 "Friday 07:34 to Hamburg, window and aisle, quiet carriage.", "98.00");
        question["options"] = QJsonArray{QJsonObject{{"id", "decline"}, {"label", "Not now"}},
                                         QJsonObject{{"id", "approve"}, {"label", "Book them"}}};
        talk.ask("atlas", 15min, question);
        talk.pin();
    }

    /// A chat with thousands of messages, for scrolling.
    void makeMaya() {
        auto talk = begin(service.direct("elis", "maya"));
        const auto lines = smallTalk(5000);
        std::mt19937 random(11);
        // Goes from the newest message to the oldest: a few seconds between two messages, hours between two
        // conversations.
        std::vector<Ago> times(lines.size());
        Ago ago = 3h;
        for (size_t index = lines.size(); index-- > 0;) {
            times[index] = ago;
            ago += Ago(lines[index].startsConversation ? 1200 + random() % 80000 : 8 + random() % 100);
        }
        const QStringList pictures{"cat.png",  "tram.jpg",  "cake.jpg",  "bridge.jpg",
                                   "city.jpg", "lake.webp", "train.jpg", "books.jpg"};
        for (size_t index = 0; index < lines.size(); ++index) {
            const auto* author = lines[index].isFirst ? "elis" : "maya";
            if (index % 211 == 100)
                talk.sendPhotos(author, times[index] + 4s, {pictures[index % pictures.size()]});
            talk.say(author, times[index], lines[index].text);
        }
        makeMayaToday(talk);
        talk.say("maya", 9min, "Sign-ups look good on my side, too.");
        talk.say("elis", 8min, "Wonderful. Then we can sleep tonight 😌");
        talk.say("maya", 4min, "One more idea for Thursday, give me a second…");
        talk.everyoneReads();
    }

    /// Messages of nearly all kinds.
    void makeMayaToday(SampleTalk& talk) {
        const auto lake =
            talk.sendPhotos("maya", 170min, {"lake.webp", "lighthouse.jpg", "bridge.jpg", "dinner.jpg"},
                            "Sunday in four pictures");
        talk.react(lake, "❤️", {"elis"});
        talk.sendFile("maya", 168min, "video", "Ferry.mp4");
        talk.sendFile("maya", 167min, "video", "Ferry upright.mp4");
        talk.sendSticker("elis", 166min, stickers["ferry"]);
        talk.say("elis", 165min, "I want to be on that boat [heart]");
        const auto voice = talk.sendFile("maya", 150min, "voice", "Second batch.m4a");
        talk.say("elis", 149min, "Three teal ones for me, please!", {.parent = voice});
        talk.post(
            "maya", 120min,
            {{"content_type", "text"},
             {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", "Breakfast on Friday? " + cafe}}}},
             {"link_preview",
              QJsonObject{
                  {"url", cafe},
                  {"dismissed", false},
                  {"preview", QJsonObject{{"url", cafe},
                                          {"title", "The Lighthouse Café"},
                                          {"description", "Breakfast by the water, every day from eight."},
                                          {"site_name", "Lighthouse Café"}}}}}});
        talk.say("elis", 118min,
                 "Yes! And this is for the way there: "
                 "https://music.apple.com/de/album/harbour-lights/9000000000?i=9000000001");
        talk.sendFile("elis", 117min, "audio", "Whistled tune.m4a");
        talk.say("maya", 116min, "You *whistled* it? [party]");
        talk.sendPhotos("maya", 75min, {"morning-hills.jpg", "dunes.jpg", "night-lake.jpg"},
                        "Three calm ones for your chat background");
        talk.post("elis", 60min,
                  {{"content_type", "activity"},
                   {"event_type", "people_call_ended"},
                   {"activity_text", "Video call"},
                   {"data",
                    QJsonObject{{"call_type", "video"}, {"outcome", "answered"}, {"duration_seconds", 725}}}},
                  {.role = "system"});
        talk.post(
            "maya", 45min,
            {{"content_type", "tickle"}, {"target_display_name", "Elis Moreau"}, {"target_is_vyn", false}},
            {.mentions = {"elis"}});
        const auto share = service.locations.share(talk.conversation(), service.id("maya"), studio, 8h);
        talk.post("maya", 30min, {{"content_type", "text"}, {"parts", QJsonArray()}},
                  {.metadata = {{"live_location", QJsonObject{{"share_id", share}}}}});
    }

    void makeInes() {
        auto talk = begin(service.direct("elis", "ines"));
        talk.say("ines", 27h, "The printer called: the samples are delayed by a day.");
        talk.say("elis", 27h - 3min, "Thanks for telling me! One day is fine.");
        talk.say("ines", 26h, "Boa noite! Amanhã mando-te fotografias das amostras.");
        talk.everyoneReads();
        talk.say("ines", 58min, "Good news from the printer!");
        talk.say("ines", 57min, "They worked all night.");
        talk.say("ines", 55min, "The courier is on the way.");
        talk.say("ines", 49min, "Well. He was. Now he’s having breakfast.");
        talk.say("ines", 47min, "I can see him from my window 😂");
        talk.say("ines", 44min, "He waved.");
        talk.say("ines", 41min, "OK, he’s at the door");
        talk.say("ines", 40min, "Opening the box");
        talk.sendPhotos("ines", 39min, {"samples.jpg"});
        talk.say("ines", 38min + 30s, "The green is *exactly* right.");
        talk.say("ines", 38min, "And the paper feels great.");
        talk.say("ines", 37min, "The samples are here!");
    }

    void makeTomas() {
        auto talk = begin(service.direct("elis", "tomas"));
        talk.say("tomas", 49h, "Do we say “sign up” or “create an account”?");
        talk.say("elis", 49h - 2min, "“Sign up”. Shorter, and everybody knows it.");
        talk.sendFile("tomas", 48h, "file", "Prices.pdf");
        talk.post("elis", 27h,
                  {{"content_type", "chat_history"},
                   {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", "Chat history"}}}}},
                  {.metadata = {{"forwarded", true}, {"chat_history", launchHistory()}}});
        talk.post(
            "tomas", 26h,
            {{"content_type", "text"},
             {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", "For the dinner after the launch:"}},
                                  QJsonObject{{"type", "mini_app"},
                                              {"version", "1"},
                                              {"mini_app_id", newId()},
                                              {"app_id", "split-the-bill"},
                                              {"name", "Split the bill"},
                                              {"description", "Who had what, and who pays whom"}}}}});
        talk.say("tomas", 2h,
                 "I’ve changed the first page of the notes. Could you have a look before I send them round?");
        talk.say("tomas", 1h + 48min, "No hurry, after lunch is fine.");
        talk.everyoneReads();
    }

    /// A forwarded history that contains another one, with messages from Inês.
    QJsonObject launchHistory() {
        const auto first = [&](const QString& chat, size_t count) {
            std::vector<const Message*> messages(service.chats.history(chat).begin(),
                                                 service.chats.history(chat).begin() + count);
            return forwardedHistory(service.world, *service.world.chats.find(chat), messages);
        };
        auto history = first(launch, 6);
        auto items = history["items"].toArray();
        items.append(QJsonObject{{"sender", QJsonObject{{"display_name", "Elis Moreau"}}},
                                 {"sent_at", service.world.stamp(-27h)},
                                 {"content", QJsonObject{{"content_type", "chat_history"}}},
                                 {"chat_history", first(service.direct("elis", "ines"), 2)}});
        history["items"] = items;
        return history;
    }

    void makeBookClub() {
        auto talk = begin(service.group("Book club", {"nora", "hana", "paul", "elis"}));
        talk.say("nora", 74h, "Next one: the lighthouse novel. Two weeks, ten chapters. Who brings cake?");
        talk.say("paul", 73h, "I’ll bring cake. I always bring cake.");
        const auto cake = talk.sendPhotos("paul", 73h - 2min, {"cake.jpg", "books.jpg"});
        talk.react(cake, "🍰", {"nora", "hana", "elis"});
        talk.say("hana", 71h, "This is why we keep you.");
        talk.sendSticker("nora", 71h - 1min, stickers["book"]);
        talk.say("hana", 50h, "蛋糕很好吃！下次我来做。");
        talk.say("nora", 49h, "وصلت إلى الفصل الخامس، والمنارة ما زالت مضاءة.");
        talk.everyoneReads();
        talk.say("hana", 4h, "@Elis Moreau I’m at chapter eight and I have *questions*.",
                 {.mentions = {"elis"}});
        talk.say("nora", 3h + 20min, "Chapter nine, and then we talk. Not a word before!");
        service.world.chats.edit(talk.conversation().id).member(service.id("elis"))->muted = true;
    }

    void makeLedger() {
        const auto& ledger = service.person("ledger");
        keepAttachment(service.world,
                       {.id = newId(), .owner = ledger.id, .name = "Launch budget.csv", .type = "text/csv"},
                       SampleFiles::read("Launch budget.csv"));
        auto talk = begin(service.direct("elis", "ledger"));
        talk.say("elis", 30h, "How does the month look?");
        talk.say("ledger", 30h - 12s, answerTo("budget"));
        talk.say("ledger", 29h + 20min,
                 "Every receipt of the launch is listed here:\n\n"
                 "[Launch budget.csv](/home/ledger/reports/Launch%20budget.csv)");
        auto settled =
            approval(service.person("ledger"), "Pay the printer?", "Invoice 118, due on Friday.", "412.50");
        settled["status"] = "answered";
        settled["answer"] = QJsonObject{{"option_id", "approve"}, {"label", "Allow"}};
        talk.ask("ledger", 29h, settled);
        talk.ask("ledger", 23h,
                 approval(service.person("ledger"), "File the receipts?", "Eleven photos from last month."));
        talk.say("ledger", 22h, "Three invoices filed today");
        talk.everyoneReads();
    }

    void makeOskar() {
        auto talk = begin(service.direct("elis", "oskar"));
        const auto old = talk.sendPhotos("oskar", 200 * 24h, {"desk.jpg"});
        expire(old);
        for (const auto& [id, post] : service.world.posts)
            if (post.author == service.id("ines"))
                talk.post(
                    "oskar", 29h,
                    {{"content_type", "text"},
                     {"parts",
                      QJsonArray{QJsonObject{{"type", "text"}, {"text", "Have you seen these?"}},
                                 QJsonObject{{"type", "text"}, {"text", "Shared a post"}, {"quote", true}}}}},
                    {.metadata = {{"quote", QJsonObject{{"kind", "post"}, {"id", id}}}}});
        talk.say("oskar", 26h + 2min,
                 "Schöne Grüße aus dem neuen Büro! Der Blick auf die Elbe ist unbezahlbar.");
        talk.say(
            "oskar", 26h,
            "We have moved! Where should I send the parcel, by the way? Are you still at the old studio?");
        const auto place = [](const char* id, const char* name, const char* address, const char* category,
                              double north, double east) {
            return QJsonObject{{"id", id},
                               {"name", name},
                               {"address", address},
                               {"category", category},
                               {"rating", 4.6},
                               {"coordinate", QJsonObject{{"latitude", studio.latitude + north},
                                                          {"longitude", studio.longitude + east}}}};
        };
        const auto studioPlace =
            place("studio", "Moreau Studio", "Rua das Flores 28, 1200 Lisboa", "Ceramics", 0, 0);
        talk.post("elis", 23h,
                  {{"content_type", "text"},
                   {"parts", QJsonArray{QJsonObject{{"type", "text"}, {"text", "Here is the new address"}},
                                        QJsonObject{{"type", "map"},
                                                    {"version", 1},
                                                    {"id", newId()},
                                                    {"places", QJsonArray{studioPlace}}}}}});
        talk.post(
            "oskar", 22h + 40min,
            {{"content_type", "text"},
             {"parts",
              QJsonArray{
                  QJsonObject{{"type", "text"}, {"text", "And lunch? These are all close to you."}},
                  QJsonObject{
                      {"type", "map"},
                      {"version", 1},
                      {"id", newId()},
                      {"initial_selected_place_id", "nobre"},
                      {"places", QJsonArray{place("graca", "Miradouro da Graça",
                                                  "Largo da Graça, 1170 Lisboa", "Viewpoint", 0.004, 0.012),
                                            place("nobre", "Casa Nobre", "Rua do Sol 14, 1200 Lisboa",
                                                  "Restaurant", -0.002, -0.003)}}},
                  QJsonObject{{"type", "mini_app"},
                              {"version", "1"},
                              {"mini_app_id", newId()},
                              {"app_id", "table-for-us"},
                              {"name", "Table for us"},
                              {"description", "Vote on a time and a place"}}}}});
        talk.everyoneReads();
    }

    /// Replaces the photo in the message by a copy that has expired.
    void expire(const QString& message) {
        auto media = files["photos/desk.jpg"];
        media.id = newId();
        media.thumbnail.reset();
        media.expires = service.world.stamp(-24h);
        service.world.messages.edit(message).content = {
            {"content_type", "text"},
            {"parts", QJsonArray{mediaPart("image", service.world.media.add(std::move(media)))}}};
    }

    void makeHana() {
        auto talk = begin(service.direct("elis", "hana"));
        talk.say("elis", 80h, "How was the concert?");
        talk.say("hana", 79h + 40min, concert);
        talk.say("hana", 79h + 39min, "And this one is my favourite: " + song);
        talk.say("elis", 79h + 30min, "Where do they play next? " + quay);
        talk.say("hana", 79h + 28min, "Yes, but read this first: " + band);
        talk.say("elis", 79h + 20min, "https://bookbinders.example.com/guides/coptic-stitch");
        talk.say("hana", 79h + 18min, "A whole book of tickets? Breakfast before the boat: " + cafe);
        talk.say("hana", 79h + 2min, "最高でした！最後の曲を録音したので聞いてみて。");
        talk.sendFile("hana", 79h, "voice", "Whistled tune.m4a");
        talk.everyoneReads();
    }

    SampleTalk begin(const QString& chat) { return {service, files, chat}; }

    static constexpr LiveLocations::Place studio{38.7108, -9.1432, 8};
    const QString cafe = "https://lighthouse-cafe.example.com/breakfast";
    const QString concert = "https://www.youtube.com/watch?v=night-ferry";
    const QString song = "https://music.apple.com/pt/album/harbour-lights/77?i=9000000001";
    const QString band = "https://x.com/nightferry/status/77";
    const QString quay = "https://maps.apple.com/place?place-id=I77";

    Service& service;
    SampleFiles files;
    std::map<QString, QString> stickers;
    QString launch;
};

} // namespace

void makeSampleChats(Service& service) {
    SampleChats(service).build();
}

} // namespace service
