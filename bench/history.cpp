#include "History.h"
#include "Figure.h"
#include "HistoryIndex.h"

#include <QTemporaryDir>
#include <random>

namespace {

constexpr int mostInChat = 5000;
const QString longChat = "long";

/// Chinese and European sentences of all lengths, the same ones at every start.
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
    /// Often one of the usual ones.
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

/// 100,000 messages in 96 chats.
struct Account {
    Account() {
        fill(longChat, mostInChat);
        for (int chat = 0; chat < 95; ++chat)
            fill(QString::number(chat), 1000);
    }

    void fill(const QString& chat, int count) {
        HistoryPage page;
        for (int sequence = 1; sequence <= count; ++sequence)
            page.messages.push_back(message(chat, sequence));
        index.save(page, chat);
        chats[chat] = {};
        if (chat == longChat)
            longPage = page;
    }
    ChatMessage message(const QString& chat, qint64 sequence) {
        const auto id = QUuid::createUuid().toString(QUuid::WithoutBraces);
        return {
            .messageId = id,
            .requestId = id,
            .conversationId = chat,
            .sequenceId = sequence,
            .createdAt = "2025-01-31T09:30:00.125Z",
            .author = {.user = {.id = id, .displayName = "Nora Lind", .username = "nora"}, .role = "user"},
            .content = {.contentType = "text", .text = texts.next()}};
    }

    Texts texts;
    QTemporaryDir folder;
    HistoryIndex index{folder.path()};
    std::map<QString, HistoryIndex::Scope> chats;
    HistoryPage longPage;
};

Account& account() {
    static Account account;
    return account;
}

std::function<std::function<void()>()> opening(int limit) {
    return [limit] {
        return [&index = account().index, limit] {
            History history;
            history.apply(*index.page(longChat, limit), longChat, false);
        };
    };
}

std::function<std::function<void()>()> search(const QStringList& words) {
    return [words] {
        return [&account = account(), words] {
            account.index.matches(words, account.chats, HistoryQuery::Kind::all, {}, false);
        };
    };
}

const Figure opened("A chat with 5,000 cached messages opened", 50, opening(150));
const Figure scrolled("All its cached messages read", 50, opening(mostInChat));

const Figure received("A message added to its cache", 20, [] {
    return [&account = account()] {
        auto& page = account.longPage;
        page.messages.push_back(account.message(longChat, page.messages.back()->sequenceId + 1));
        page.messages.erase(page.messages.begin());
        page.hasMore = true;
        page.cursor = QString::number(page.messages.front()->sequenceId);
        account.index.save(page, longChat);
    };
});

const Figure frequent("100,000 messages searched for a frequent word", 20, search({"the"}));
const Figure several("... for several words", 20, search({"tomorrow", "report", "people"}));
const Figure missing("... for a word that none has", 20, search({"zzzzzz"}));
const Figure brief("... for two letters that none has", 20, search({"7%"}));

} // namespace
