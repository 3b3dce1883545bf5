#pragma once

namespace ostrel {

// The tool in use.
enum class LogoManagerStateEnum {
    none,
    upload,
    move,
    magic_eraser,
    color_eraser,
    deleting,
    text,
    reset,
    add_notes,
    rotate
};

}  // namespace ostrel
