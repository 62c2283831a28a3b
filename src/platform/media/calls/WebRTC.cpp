#include "WebRTC.h"

#include "LibraryFunction.h"

WebRTC webrtc;

void startWebRTC() {
    [[maybe_unused]] static const bool started = [] {
        startGStreamer();
#define RESOLVE(library, prefix, name)                                                                       \
    webrtc.name = reinterpret_cast<decltype(webrtc.name)>(functionOf(library, prefix #name))
        RESOLVE("gstsdp-1.0", "gst_", sdp_message_as_text);
        RESOLVE("gstsdp-1.0", "gst_", sdp_message_free);
        RESOLVE("gstsdp-1.0", "gst_", sdp_message_new_from_text);
        RESOLVE("gstwebrtc-1.0", "gst_webrtc_", session_description_free);
        RESOLVE("gstwebrtc-1.0", "gst_webrtc_", session_description_new);
#undef RESOLVE
        // Without nicesrc, webrtcbin would crash.
        for (const auto* part : {"nicesrc", "webrtcbin", "dtlssrtpenc", "sctpenc", "opusenc", "vp8enc"}) {
            auto* const found = gst.element_factory_find(part);
            if (!found)
                throw MediaFailure(QStringLiteral("%1 is missing.").arg(QLatin1String(part)));
            gst.object_unref(found);
        }
        return true;
    }();
}
