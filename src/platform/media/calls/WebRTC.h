#pragma once

#include "GStreamer.h"

#ifndef GST_USE_UNSTABLE_API
#define GST_USE_UNSTABLE_API
#endif
#include <gst/sdp/sdp.h>
#include <gst/webrtc/webrtc.h>

/// What calls need beside GStreamer itself. It is loaded with the first call.
struct WebRTC {
    decltype(&gst_sdp_message_as_text) sdp_message_as_text;
    decltype(&gst_sdp_message_free) sdp_message_free;
    decltype(&gst_sdp_message_new_from_text) sdp_message_new_from_text;
    decltype(&gst_webrtc_session_description_free) session_description_free;
    decltype(&gst_webrtc_session_description_new) session_description_new;
};
extern WebRTC webrtc;

/// Only workers call it. Throws `MediaFailure` when something is not installed.
void startWebRTC();
