#include "FaceCatalog.h"

#include "Json.h"

#include <QFile>
#include <QHash>

namespace {

/// The first character of the custom emoji. It is one of Unicode's noncharacters, which neither fonts nor
/// exchanged texts contain. Unlike private-use characters, they follow the direction of the text around them.
/// Qt itself uses the two before this one.
constexpr char16_t first = 0xfdd2;

struct Manifest {
    std::vector<FaceCatalog::Pack> packs;
};
BOOST_DESCRIBE_STRUCT(Manifest, (), (packs))

/// All custom emoji, in the order of their characters in the font.
const std::vector<const FaceCatalog::Face*>& faces() {
    static const auto all = [] {
        std::vector<const FaceCatalog::Face*> all;
        for (const auto& pack : FaceCatalog::packs())
            for (const auto& face : pack.faces)
                all.push_back(&face);
        return all;
    }();
    return all;
}

} // namespace

const std::vector<FaceCatalog::Pack>& FaceCatalog::packs() {
    static const auto packs = [] {
        QFile file(":/faces/face-packs.json");
        try {
            return file.open(QFile::ReadOnly) ? decodeJson<Manifest>(file.readAll()).packs
                                              : std::vector<Pack>();
        } catch (const std::exception&) {
            return std::vector<Pack>();
        }
    }();
    return packs;
}

const FaceCatalog::Face* FaceCatalog::face(const QString& code) {
    static const auto byCode = [] {
        QHash<QString, const Face*> byCode;
        for (const auto* const face : faces())
            byCode.insert(face->code, face);
        return byCode;
    }();
    return byCode.value(code);
}

const FaceCatalog::Face* FaceCatalog::face(QChar character) {
    const auto index = size_t(character.unicode() - first);
    return character >= first && index < faces().size() ? faces()[index] : nullptr;
}

QChar FaceCatalog::character(const Face& face) {
    return QChar(char16_t(first + (std::ranges::find(faces(), &face) - faces().begin())));
}
