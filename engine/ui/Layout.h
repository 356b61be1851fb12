#pragma once

#include <string_view>

#include "engine/ui/Widget.h"

namespace engine {

// clang-format off
/// Reads a window layout (".csb") from the resources: a fresh tree each time, null when the file is missing, cut off or
/// broken (said once in the log, as "FILE:LINE: what").
///
/// A layout is a text file. Each line is one node; what is indented deeper lies inside it. "#" starts a comment. The
/// last line has its line break too: without it the file was cut off.
///
///     panel - size 1136 640
///       panel root size 1136 640
///         image main at 240 80 anchor 0 0 size 656 480 picture kit_panel.png insets 40
///           text title at 328 440 font 30 color 5a2d0c text "设置"
///         button close at 890 550 picture kit_close.png pressed kit_close_d.png
///
/// A line is a kind, a name ("-" for none), and attributes in any order. Left out, an attribute has the kind's default.
/// The first line is the root, a nameless panel; windows move it as a whole and pop in the "root" inside.
///
/// Kinds: panel, image, button, text, field, bar, check, list, scroll, pages, rich, and layout (another file's root in
/// this place); in scenes also node, sprite, animation, particles and map.
///
/// | For        | Attributes                                                                                          |
/// |------------|-----------------------------------------------------------------------------------------------------|
/// | all        | at X Y · size W H · anchor X Y · scale F or X Y · rotation DEG · z N · tag N · hidden ·             |
/// |            | opacity 0-255 · color RRGGBB · gray                                                                 |
/// | widgets    | touch · notouch · disabled · share X Y (size as fractions of the parent's)                          |
/// | pictures   | picture FILE · insets N or L T R B (edges that don't stretch) · flip                                |
/// | button     | as pictures, and pressed FILE · off FILE (disabled look)                                            |
/// | check      | picture FILE (the box) · tick FILE · checked                                                        |
/// | panel      | picture FILE · insets · clip · fill RRGGBB or RRGGBBAA; so do list, scroll and pages                |
/// | text       | text "..." (\n is a line break, \" a quote) · font SIZE · face NAME · align left/center/right ·     |
/// |            | valign top/center/bottom · area W H (wraps in it) · outline WIDTH RRGGBB · shadow DX DY RRGGBB      |
/// | field      | as text, and placeholder "..." · maxlength N (switches the limit on) · password                     |
/// | bar        | picture FILE · insets · percent N                                                                   |
/// | list, ...  | scroll vertical/horizontal/both · inner W H · spacing N (list) · nobounce                           |
/// | animation  | frames NAME%d.png FIRST LAST (sheet frames or files; %02d counts 01, 02) · seconds PER_FRAME        |
/// | map        | tiles COLUMNS ROWS W H (of one tile) · ground FILE COLUMN COLUMN ROW ROW (from - to; may repeat)    |
/// | particles, | file NAME                                                                                           |
/// | layout     |                                                                                                     |
///
/// Buttons, check boxes, fields, lists, scroll and page views take touches unless told otherwise, everything else only
/// with `touch`. A text's anchor is its centre, as every widget's but a panel's.
// clang-format on
Ref<Widget> loadLayout(std::string_view file);

/// Reads a scene (".json"), in the same text format; its root is a plain node.
Ref<Node> loadScene(std::string_view file);

/// Drops what the loader keeps of the files read so far.
void dropLayoutCache();

}  // namespace engine
