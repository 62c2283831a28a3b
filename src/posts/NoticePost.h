#pragma once

#include "Person.h"
#include "Session.h"

#include <QUrl>
#include <QUuid>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// A post as the service publishes it, with what was said about it.
struct NoticePost {
    Q_GADGET
    QML_VALUE_TYPE(noticePost)
    Q_PROPERTY(QString author READ author)
    Q_PROPERTY(QString picture READ picture)
    Q_PROPERTY(bool showsVynBadge READ showsVynBadge)
    /// In one line.
    Q_PROPERTY(QString summary READ summary)
    /// The address of its first one; empty for none.
    Q_PROPERTY(QString photo READ photo)
    /// What it says, in order: each with `kind` ("title", "text", "link" or "note") and `text`, links with
    /// `address`.
    Q_PROPERTY(QVariantList items READ items)
    Q_PROPERTY(bool isPublic READ isPublic)
    /// Empty where it has none.
    Q_PROPERTY(QUrl publicLink READ publicLink)
    /// Each with `id`, `author` and `text`.
    Q_PROPERTY(QVariantList comments READ comments)
public:
    struct Part {
        /// "image", "video" or another word.
        QString type;
        std::optional<QString> text;
        std::optional<QString> title;
        std::optional<QString> description;
        std::optional<QString> url;
        std::optional<std::vector<Part>> media;
        bool operator==(const Part&) const = default;
        BOOST_DESCRIBE_CLASS(Part, (), (type, text, title, description, url, media), (), ())

        std::optional<QString> bodyText() const;
        std::vector<Part> attachments() const;
        /// Empty for what is neither a photo nor a video.
        QString label() const;
        /// Where its link leads; empty when that isn't safe to open.
        QUrl destination() const;
        QString linkText() const;
    };
    struct Author {
        Person user;
        bool operator==(const Author&) const = default;
        BOOST_DESCRIBE_CLASS(Author, (), (user), (), ())
    };
    struct Post {
        QUuid id;
        Author author;
        std::vector<Part> content;
        std::optional<QString> shareId;
        QString visibility;
        bool operator==(const Post&) const = default;
        BOOST_DESCRIBE_CLASS(Post, (), (id, author, content, shareId, visibility), (), ())
    };
    struct Comment {
        QUuid id;
        Person author;
        QString content;
        bool operator==(const Comment&) const = default;
        BOOST_DESCRIBE_CLASS(Comment, (), (id, author, content), (), ())
    };
    struct Discussion {
        std::vector<Comment> comments;
        bool operator==(const Discussion&) const = default;
        BOOST_DESCRIBE_CLASS(Discussion, (), (comments), (), ())
    };

    Post post;
    std::optional<Discussion> discussion;
    bool operator==(const NoticePost&) const = default;

    static Task<NoticePost> load(Session session, QUuid id);

    /// None when its discussion doesn't hold that.
    std::optional<Comment> comment(const QUuid& id) const;
    /// The service gives comments as posts, too. Throws when this isn't the one, or says nothing.
    Comment asComment(const QUuid& id) const;

    QString author() const { return post.author.user.name(); }
    QString picture() const { return post.author.user.avatarUrl.value_or(QString()); }
    bool showsVynBadge() const { return post.author.user.showsVynBadge(); }
    QString summary() const;
    QString photo() const;
    bool isPublic() const { return !publicLink().isEmpty(); }
    QUrl publicLink() const;
    QVariantList items() const;
    QVariantList comments() const;
};
BOOST_DESCRIBE_STRUCT(NoticePost, (), (post, discussion))
