#pragma once

#include <QString>
#include <boost/describe.hpp>
#include <optional>
#include <vector>

/// The custom faces that people can put into a text. Each is one character of a typeface of its own.
struct FaceCatalog {
    struct Face {
        /// As it is written, in brackets.
        QString code;
        QString imageName;
        /// Says the same where there are no pictures.
        QString emoji;
        QString description;
        std::optional<QString> descriptionZh;
    };
    struct Pack {
        QString id;
        QString thumbnailImageName;
        double thumbnailScale;
        std::vector<Face> faces;
    };

    static inline const QString family = QStringLiteral("Vyn Faces");

    static const std::vector<Pack>& packs();
    /// Null for a code that is none.
    static const Face* face(const QString& code);
    /// Null for any other character.
    static const Face* face(QChar character);
    static QChar character(const Face& face);
};
BOOST_DESCRIBE_STRUCT(FaceCatalog::Face, (), (code, imageName, emoji, description, descriptionZh))
BOOST_DESCRIBE_STRUCT(FaceCatalog::Pack, (), (id, thumbnailImageName, thumbnailScale, faces))
