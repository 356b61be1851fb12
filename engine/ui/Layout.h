#pragma once

#include <string_view>

#include "engine/ui/Widget.h"

namespace engine {

/// Reads a window layout (".csb") from the resources: a fresh tree each time, null when the file is missing or broken
/// (one log line with its name and line).
///
/// A layout is a text file. Each line is one node; what is indented deeper lies inside it. "#" starts a comment.
///
///     panel - size 1136 640
///       panel root size 1136 640
///         image main at 240 80 anchor 0 0 size 656 480 picture kit_panel.png insets 40
///           text title at 328 440 font 30 color 5a2d0c text "设置"
///           button close at 640 460 picture kit_btn_close.png pressed kit_btn_close_d.png
///
/// A line is a kind, a name ("-" for none), and attributes in any order. Left out, an attribute has the kind's default.
///
/// Kinds: panel, image, button, text, field, bar, check, list, scroll, pages, rich; in scenes also node, sprite,
/// animation, particles, map, and layout (another file's root in this place).
///
/// | For all    | at X Y · size W H · anchor X Y · scale F or X Y · rotation DEG · z N · tag N · hidden · opacity 0-255
/// · |            | color RRGGBB · touch · notouch · disabled · share X Y (size as fractions of the parent) · gray |
/// pictures   | picture FILE · pressed FILE · off FILE (disabled look) · tick FILE · insets N or L T R B · flip | panel
/// | clip · fill RRGGBBAA | text       | text "..." (\n is a line break, \" a quote) · font SIZE · face NAME · align
/// left|center|right · |            | valign top|center|bottom · area W H · outline WIDTH RRGGBB · shadow DX DY RRGGBB
/// | field      | as text, and placeholder "..." · maxlength N (switches the limit on) · password
/// | bar        | percent N
/// | list, ...  | scroll vertical|horizontal|both · inner W H · spacing N · nobounce
/// | animation  | frames NAME%d.png FIRST LAST · seconds PER_FRAME · frame pictures are sheet frames or files; loops
/// | layout     | file NAME
///
/// Buttons, check boxes and fields take touches unless told otherwise, everything else only with `touch`.
Ref<Widget> loadLayout(std::string_view file);

/// Reads a scene (".json"), in the same text format; its root is a plain node.
Ref<Node> loadScene(std::string_view file);

/// Drops what the loader keeps of the files read so far.
void dropLayoutCache();

}  // namespace engine
