#pragma once

#include "Person.h"
#include "Session.h"

#include <QUrl>
#include <QUuid>
#include <QVariant>
#include <QtQml/qqmlregistration.h>

/// A post with its comments, as the service returns it.
struct NoticePost {
    Q_GADGET
    QML_VALUE_TYPE(noticePost)
    Q_PROPERTY(QString author READ author)
    Q_PROPERTY(QString picture READ picture)
    Q_PROPERTY(bool showsVynBadge READ showsVynBadge)
    /// The content in one line.
    Q_PROPERTY(QString summary READ summary)
    /// The URL of the first photo, or empty.
    Q_PROPERTY(QString photo READ photo)
    /// The content in order. Each item has a `kind` ("title", "text", "link" or "note") and a `text`, and
    /// links have an `address`.
    Q_PROPERTY(QVariantList items READ items)
    Q_PROPERTY(bool isPublic READ isPublic)
    /// The web page of the post; empty if it isn't public.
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
        /// Returns the translated word for a photo or video, or empty for other types.
        QString label() const;
        /// Returns the URL of the link, or an empty one if it isn't safe to open.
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

    /// Returns nothing if the loaded comments don't contain this one.
    std::optional<Comment> comment(const QUuid& id) const;
    /// The service also returns single comments as posts. Throws if this post has another id, or no text.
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
