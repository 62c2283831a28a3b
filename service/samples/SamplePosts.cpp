#include "Pictures.h"
#include "SampleAreas.h"
#include "Service.h"

namespace service {

using namespace std::chrono_literals;

namespace {

Post& post(Service& service, const QString& author, std::chrono::milliseconds ago,
           const QJsonArray& content) {
    return service.world.posts.add({.id = newId(),
                                    .author = service.id(author),
                                    .content = content,
                                    .shareId = newSecret().left(10),
                                    .created = service.world.stamp(-ago)});
}

QJsonObject text(const QString& text) {
    return {{"type", "text"}, {"text", text}};
}

QJsonObject photo(Service& service, int number) {
    const auto& media = service.world.storeMedia({.id = newId(), .name = "photo.jpg", .type = "image/jpeg"},
                                                 asJpeg(drawLandscape(number)));
    return {{"type", "image"}, {"media_id", media.id}};
}

void notify(Service& service, const QString& actor, const QString& interaction, const Post& post,
            std::chrono::milliseconds ago, const std::optional<QString>& comment = {}) {
    service.notices.add({.account = service.id("elis"),
                         .source = "interaction",
                         .subject = newId(),
                         .title = service.person(actor).name,
                         .created = service.world.stamp(-ago),
                         .actor = service.id(actor),
                         .interaction = interaction,
                         .post = post.id,
                         .comment = comment});
}

} // namespace

void makeSamplePosts(Service& service) {
    const auto elis = service.id("elis");
    auto& harbour =
        post(service, "elis", 50h, {text("The harbour, before anybody is up."), photo(service, 3)});
    harbour.comments = {{newId(), service.id("maya"), "This is the best hour of the day."},
                        {newId(), service.id("ines"), "Print it. Large."}};
    auto& paper = post(service, "ines", 30h,
                       {text("Three papers, one green. Which one would you take?"), photo(service, 5)});
    paper.comments = {{newId(), elis, "The middle one, without a doubt."},
                      {newId(), service.id("ines"), "That makes two of us. I’m ordering it."}};
    auto& trains = post(service, "Felix Berg", 70h, {text("All night trains from here, on one map.")});
    paper.saved[elis] = service.world.stamp(-20h);
    trains.saved[elis] = service.world.stamp(-60h);
    notify(service, "tomas", "post_like", harbour, 47h);
    notify(service, "ines", "post_comment", harbour, 46h, harbour.comments[1].id);
    notify(service, "ines", "comment_reply", paper, 5h, paper.comments[1].id);
}

} // namespace service
