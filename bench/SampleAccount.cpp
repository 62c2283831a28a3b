#include "SampleAccount.h"

#include "KeptFiles.h"

#include <QBuffer>
#include <QCoreApplication>
#include <QPainter>
#include <random>

namespace {

constexpr int chatCount = 500;
constexpr int messageCount = 100'000;
constexpr int maxInChat = 5000;
constexpr int photoCount = 500;
constexpr int linkCount = 500;

/// Generates random texts of different lengths, in Chinese and in Latin letters. They are the same in each
/// run.
class Texts {
public:
    QString next() {
        QString text;
        const bool isChinese = number(5) == 0;
        for (int left = 3 + number(28); left > 0; --left)
            text += isChinese ? QString(QChar(0x4e00 + number(60) * number(60))) : word() + ' ';
        return text;
    }

private:
    int number(int below) { return int(random() % unsigned(below)); }
    /// A common English word in 70 % of all cases, otherwise random letters.
    QString word() {
        static const auto usual =
            QStringLiteral("the be to of and a in that have it for not on with as you do at this but meeting "
                           "tomorrow report people would there about which when make can like time project")
                .split(' ');
        if (number(10) < 7)
            return usual[number(int(usual.size()))];
        QString word;
        for (int left = 3 + number(7); left > 0; --left)
            word += QChar('a' + std::min(number(26), number(26)));
        return word;
    }

    std::mt19937 random;
};

Texts texts;

/// A JPEG file that looks different for each number.
QByteArray photo(int number) {
    QImage picture(1280, number % 3 ? 960 : 1600, QImage::Format_RGB32);
    picture.fill(QColor::fromHsv(number * 7 % 360, 90, 230));
    QPainter painter(&picture);
    painter.setRenderHint(QPainter::Antialiasing);
    for (int circle = 0; circle < 12; ++circle) {
        painter.setBrush(QColor::fromHsv((number * 13 + circle * 31) % 360, 160, 200));
        painter.drawEllipse(QPoint(circle * 353 % 1280, (number + circle) * 211 % 960), 60 + circle * 15,
                            120);
    }
    QByteArray content;
    QBuffer buffer(&content);
    buffer.open(QBuffer::WriteOnly);
    picture.save(&buffer, "jpeg");
    return content;
}

} // namespace

SampleAccount& SampleAccount::shared() {
    static std::unique_ptr<SampleAccount> account;
    if (!account) {
        account.reset(new SampleAccount);
        qAddPostRoutine([] { account.reset(); });
    }
    return *account;
}

SampleAccount::SampleAccount()
    : account(service.id("nora"))
    , recent(account, home.filePath("cache"))
    , index(recent.directory) {
    for (int chat = 1; chat < chatCount; ++chat)
        addChat((messageCount - maxInChat) / (chatCount - 1));
    addChat(maxInChat);
    recent.save(rows);
    recent.remember(longChat);
}

void SampleAccount::addChat(int messages) {
    const auto title = QStringLiteral("Group %1").arg(rows.size() + 1);
    const auto& chat = service.chats.group(title, {account, service.id("hana")});
    for (int number = 0; number < messages; ++number)
        service.chats.post(chat, {.author = service.id(number % 3 ? "hana" : "nora"),
                                  .content = service::textContent(texts.next())});
    service.chats.read(chat, account, messages);

    longChat = fromJson<Chat>(service.chats.row(chat, account), Keys::snakeCase);
    longHistory = {.historyClearedSeq = 0, .historyMembershipId = longChat.historyMembershipId};
    for (const auto* message : service.chats.history(chat.id))
        longHistory.messages.push_back(asReceived(*message));
    index.save(longHistory, chat.id);
    scopes[chat.id] = {};
    rows.insert(rows.begin(), longChat);
}

QString SampleAccount::addOldChat(const QString& title, const std::vector<QJsonObject>& contents) {
    const auto& chat = service.chats.group(title, {account, service.id("hana")});
    auto time = QDateTime::currentDateTimeUtc().addYears(-1);
    for (const auto& content : contents) {
        service.chats.post(chat, {.author = service.id("hana"),
                                  .content = content,
                                  .role = "user",
                                  .created = service::World::stamp(time)});
        time = time.addSecs(600);
    }
    service.chats.read(chat, account, qint64(contents.size()));
    return chat.id;
}

QString SampleAccount::addPhotos() {
    std::vector<QJsonObject> contents;
    for (int number = 0; number < photoCount; ++number) {
        const auto& file = service::keepAttachment(service.world,
                                                   {.id = service::newId(),
                                                    .owner = service.id("hana"),
                                                    .name = QStringLiteral("%1.jpg").arg(number),
                                                    .type = "image/jpeg"},
                                                   photo(number));
        contents.push_back(
            {{"content_type", "text"}, {"parts", QJsonArray{service::mediaPart("image", file)}}});
    }
    return addOldChat("Photos", contents);
}

QString SampleAccount::addLinks() {
    const std::array<QString, 5> sites{"https://a.example/",
                                       "https://www.youtube.com/watch?v=", "https://x.com/hana/",
                                       "https://soundcloud.com/", "https://b.example/"};
    const auto& picture = service.world.storeMedia(
        {.id = service::newId(), .name = "picture.jpg", .type = "image/jpeg"}, photo(1));
    std::vector<QJsonObject> contents;
    for (int number = 0; number < linkCount; ++number) {
        const auto address = sites[size_t(number) % sites.size()] + QString::number(number);
        service.world.pages.add({.id = address,
                                 .title = texts.next().left(60),
                                 .description = texts.next(),
                                 .picture = picture.id,
                                 .authorName = "Hana"});
        contents.push_back(service::textContent(number % 2 ? address : texts.next() + ' ' + address));
    }
    return addOldChat("Links", contents);
}

QString SampleAccount::addLongMessages() {
    const auto filled = [](const QString& text) { return text.repeated(250'000 / text.toUtf8().size()); };
    const std::pair<QString, QString> texts[] = {
        {"250 KB of code", "```\n" + filled("return 1;\n") + "```"},
        {"A table of 1,000 rows", "|Name|City|\n|-|-|\n" + QString("|Anna Example|Oslo|\n").repeated(1000)},
        {"140 code blocks", QString("```\nint a = 1;\n```\nand then\n").repeated(140)},
        {"250 KB of paragraphs", filled("a\n\n")},
        {"250 KB of emoji", filled(u"👩‍👩‍👧‍👦"_qs)},
        {"250 KB of custom emoji", filled("[heart] ")},
    };
    QStringList ids;
    for (const auto& [title, text] : texts)
        ids += addOldChat(title, {service::textContent(text)});
    return ids.join(' ');
}

ChatMessage SampleAccount::receive() {
    return asReceived(
        service.chats.post(*service.world.chats.find(longChat.conversationId),
                           {.author = service.id("hana"), .content = service::textContent(texts.next())}));
}

ChatMessage SampleAccount::asReceived(const service::Message& message) const {
    return fromJson<ChatMessage>(service.wire.message(message, account), Keys::snakeCase);
}
