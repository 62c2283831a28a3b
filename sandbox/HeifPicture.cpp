#include "HeifPicture.h"

#include <QColorSpace>
#include <QLibrary>
#include <libheif/heif.h>
#include <memory>

namespace {

/// The functions of libheif. The library is only loaded for the first such picture, because its codecs would
/// slow down each start.
struct Heif {
    QLibrary library{QStringLiteral("heif"), 1};
#define FUNCTION(name)                                                                                       \
    decltype(&heif_##name) name = reinterpret_cast<decltype(&heif_##name)>(library.resolve("heif_" #name))
    FUNCTION(context_alloc);
    FUNCTION(context_free);
    FUNCTION(context_get_number_of_top_level_images);
    FUNCTION(context_get_primary_image_handle);
    FUNCTION(context_read_from_memory_without_copy);
    FUNCTION(decode_image);
    FUNCTION(image_get_height);
    FUNCTION(image_get_plane_readonly);
    FUNCTION(image_get_width);
    FUNCTION(image_handle_get_height);
    FUNCTION(image_handle_get_nclx_color_profile);
    FUNCTION(image_handle_get_raw_color_profile);
    FUNCTION(image_handle_get_raw_color_profile_size);
    FUNCTION(image_handle_get_width);
    FUNCTION(image_handle_has_alpha_channel);
    FUNCTION(image_handle_release);
    FUNCTION(image_release);
    FUNCTION(nclx_color_profile_free);
#undef FUNCTION
};

Heif& heif() {
    static Heif functions;
    return functions;
}

template <auto release>
struct Release {
    template <class T>
    void operator()(T* object) const {
        (heif().*release)(object);
    }
};

using Context = std::unique_ptr<heif_context, Release<&Heif::context_free>>;
using Handle = std::unique_ptr<heif_image_handle, Release<&Heif::image_handle_release>>;
using Decoded = std::unique_ptr<heif_image, Release<&Heif::image_release>>;

/// The content has to outlive the context. Returns null if it can't be read.
Context open(const QByteArray& content) {
    if (!heif().library.isLoaded())
        return nullptr;
    Context context(heif().context_alloc());
    const auto error = heif().context_read_from_memory_without_copy(context.get(), content.constData(),
                                                                    size_t(content.size()), nullptr);
    return error.code == heif_error_Ok ? std::move(context) : nullptr;
}

Handle mainPicture(const Context& context) {
    heif_image_handle* handle = nullptr;
    if (context)
        heif().context_get_primary_image_handle(context.get(), &handle);
    return Handle(handle);
}

QColorSpace colorsOf(const Handle& handle) {
    const auto size = heif().image_handle_get_raw_color_profile_size(handle.get());
    if (size > 0) {
        QByteArray profile(qsizetype(size), '\0');
        heif().image_handle_get_raw_color_profile(handle.get(), profile.data());
        return QColorSpace::fromIccProfile(profile);
    }
    heif_color_profile_nclx* named = nullptr;
    if (heif().image_handle_get_nclx_color_profile(handle.get(), &named).code != heif_error_Ok)
        return {};
    const auto primaries = named->color_primaries;
    heif().nclx_color_profile_free(named);
    return primaries == heif_color_primaries_SMPTE_EG_432_1 ? QColorSpace(QColorSpace::DisplayP3)
                                                            : QColorSpace();
}

} // namespace

QSize HeifPicture::size(const QByteArray& content) {
    const auto context = open(content);
    const auto handle = mainPicture(context);
    return handle ? QSize(heif().image_handle_get_width(handle.get()),
                          heif().image_handle_get_height(handle.get()))
                  : QSize();
}

int HeifPicture::count(const QByteArray& content) {
    const auto context = open(content);
    return context ? heif().context_get_number_of_top_level_images(context.get()) : 0;
}

QImage HeifPicture::read(const QByteArray& content) {
    const auto context = open(content);
    const auto handle = mainPicture(context);
    heif_image* decoded = nullptr;
    if (!handle || heif().decode_image(handle.get(), &decoded, heif_colorspace_RGB,
                                       heif_chroma_interleaved_RGBA, nullptr)
                           .code != heif_error_Ok)
        return {};
    const Decoded owner(decoded);
    int stride = 0;
    const auto* const bytes = heif().image_get_plane_readonly(decoded, heif_channel_interleaved, &stride);
    if (!bytes)
        return {};
    auto picture = QImage(bytes, heif().image_get_width(decoded, heif_channel_interleaved),
                          heif().image_get_height(decoded, heif_channel_interleaved), stride,
                          heif().image_handle_has_alpha_channel(handle.get()) ? QImage::Format_RGBA8888
                                                                              : QImage::Format_RGBX8888)
                       .convertToFormat(heif().image_handle_has_alpha_channel(handle.get())
                                            ? QImage::Format_ARGB32_Premultiplied
                                            : QImage::Format_RGB32);
    picture.setColorSpace(colorsOf(handle));
    return picture;
}
