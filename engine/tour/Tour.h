#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/tour/Driver.h"

namespace engine {

/// Plays a text file of steps, one a line, and stops at the first that fails. Targets are those of `Driver`; "#" starts
/// a comment at the beginning of a line.
///
///     # in the hub: the music is switched off
///     tap btn_config
///     wait "帐号注销"
///     tap ImageView_MusicBtn
///     shot settings
///
/// | Step                      |                                                                          |
/// |---------------------------|--------------------------------------------------------------------------|
/// | wait TARGET [TEXT]        | until it shows, or reads so                                              |
/// | gone TARGET               | until it has gone                                                        |
/// | expect TARGET [TEXT]      | is there now, or reads so                                                |
/// | tap TARGET [SECONDS]      | once nothing covers it; the finger stays that long                       |
/// | drag TARGET DX DY         | from there, in points; up and right are positive                         |
/// | type TEXT                 | into the field tapped before                                             |
/// | key back, enter or erase  |                                                                          |
/// | frames N, seconds N       | lets the game run                                                        |
/// | shot NAME                 | saves the screen as NAME.png in the folder for pictures                  |
/// | log TEXT                  | until a line with it was logged                                          |
/// | background, foreground    | as when the player leaves the program and comes back                     |
/// | restart                   | ends the program; the steps below are for a new one                      |
/// | play FILE                 | the steps of another file; its path counts from the folder of this one   |
/// | timeout SECONDS           | for the steps below; 10 at the start                                     |
///
/// Any other step is offered to `otherSteps`; the host program sends "push ..." and "server ..." to the loopback
/// server, lets a second player play "guest FILE" meanwhile, and waits for his end at a bare "guest".
/// Its "seed N" fixes what the game draws at random from there on.
class Tour {
public:
    struct Result {
        int steps = 0;
        int restartAt = 0;    // the line to go on with in a new program, 0 at the end
        std::string failure;  // "FILE:LINE: what", and what was on the screen; empty when all went well
    };
    using Words = std::vector<std::string>;  // texts keep their quotes

    Tour(Driver& driver, std::string shotFolder) : driver_(driver), shotFolder_(std::move(shotFolder)) {}
    Result play(const std::string& file, int firstLine = 1);

    /// Gives nothing for a step it doesn't know, an empty text for one that went well, else the reason.
    std::function<std::optional<std::string>(const Words&, const std::string& line)> otherSteps;

private:
    std::string step(const Words& words, const std::string& line);
    std::string shoot(const std::string& name) const;
    Driver& driver_;
    std::string shotFolder_;
};

}  // namespace engine
