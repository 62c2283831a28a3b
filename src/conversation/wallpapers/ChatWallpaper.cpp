#include "ChatWallpaper.h"

#include "PhotoEncoding.h"

#include <QMetaEnum>
#include <memory>
#include <plist/plist.h>

namespace {

constexpr int maxSide = 2048;
constexpr double photoQuality = 0.86;
/// The key of the only value of each kind.
constexpr auto valueKey = "_0";

struct Free {
    void operator()(void* list) const { plist_free(list); }
};
using PropertyList = std::unique_ptr<void, Free>;

QMetaEnum tints() {
    return QMetaEnum::fromType<WallpaperTint::Name>();
}

template <class Read>
QByteArray bytes(plist_t node, plist_type type, Read read) {
    if (plist_get_node_type(node) != type)
        return {};
    uint64_t length = 0;
    const char* const start = read(node, &length);
    return {start, qsizetype(length)};
}

} // namespace

ChatWallpaper ChatWallpaper::fromPhoto(const PictureReader& source) {
    return {.photo = PhotoEncoding::jpeg(source, maxSide, photoQuality)};
}

QByteArray ChatWallpaper::encoded() const {
    const PropertyList list(plist_new_dict());
    const auto kind = plist_new_dict();
    if (tint)
        plist_dict_set_item(kind, valueKey, plist_new_string(tints().valueToKey(*tint)));
    else if (!photo.isEmpty())
        plist_dict_set_item(kind, valueKey, plist_new_data(photo.constData(), uint64_t(photo.size())));
    plist_dict_set_item(list.get(), tint ? "tint" : photo.isEmpty() ? "standard" : "photo", kind);

    char* start = nullptr;
    uint32_t length = 0;
    plist_to_bin(list.get(), &start, &length);
    const QByteArray data(start, qsizetype(length));
    plist_to_bin_free(start);
    return data;
}

ChatWallpaper ChatWallpaper::decoded(const QByteArray& data) {
    plist_t read = nullptr;
    plist_from_bin(data.constData(), uint32_t(data.size()), &read);
    const PropertyList list(read);
    if (plist_get_node_type(read) != PLIST_DICT)
        return {};
    const auto tint = plist_dict_get_item(read, "tint");
    const auto photo = plist_dict_get_item(read, "photo");
    // A wallpaper has exactly one kind.
    if (!tint == !photo || plist_dict_get_item(read, "standard"))
        return {};
    const auto kind = tint ? tint : photo;
    const auto value =
        plist_get_node_type(kind) == PLIST_DICT ? plist_dict_get_item(kind, valueKey) : nullptr;
    if (photo)
        return {.photo = bytes(value, PLIST_DATA, plist_get_data_ptr)};
    bool isKnown = false;
    const auto number =
        tints().keyToValue(bytes(value, PLIST_STRING, plist_get_string_ptr).constData(), &isKnown);
    return {.tint = isKnown ? std::optional(WallpaperTint::Name(number)) : std::nullopt};
}
