/*
 * Turns the command line into server options, starts a game server with them and sleeps until
 * SIGINT or SIGTERM tells it to stop. With `--write-tutorial` no server is started: the battle is
 * worked out from the rules, written to the given file, and the program ends. The exit code is 0
 * for success, 1 for an exception or a failed write, and 2 for an unknown option.
 */
#include <signal.h>
#include <unistd.h>

#include <fstream>
#include <iostream>

#include "server/GameServer.h"

/// gameserver [--address 127.0.0.1] [--data DIR] [--rules FILE] [--login-port N] [--game-port N] [--http-port N]
///            [--control-port N] [--clock SECONDS] [--packages DIR] [--until-alone]
/// gameserver [--rules FILE] --write-tutorial FILE      writes the record of the first battle and ends
int main(int count, char** arguments) {
    loopback::GameServer::Options options;
    std::string tutorial;
    for (int i = 1; i < count; ++i) {
        const std::string name = arguments[i];
        if (name == "--until-alone") {
            // The process sends the signal to itself, so this end takes the same way as Ctrl-C:
            // `sigwait` below returns and `stop` runs.
            options.whenAlone = [] { kill(getpid(), SIGTERM); };
            continue;
        }
        // An option that comes last without its value gets an empty string, which `atoi` turns
        // into 0 for a port.
        const std::string value = i + 1 < count ? arguments[++i] : "";
        if (name == "--address")
            options.address = value;
        else if (name == "--data")
            options.data = value;
        else if (name == "--packages")
            options.packages = value;
        else if (name == "--rules")
            options.rules = value;
        else if (name == "--login-port")
            options.loginPort = std::atoi(value.c_str());
        else if (name == "--game-port")
            options.gamePort = std::atoi(value.c_str());
        else if (name == "--http-port")
            options.httpPort = std::atoi(value.c_str());
        else if (name == "--control-port")
            options.controlPort = std::atoi(value.c_str());
        else if (name == "--clock")
            options.clock = std::atoll(value.c_str());
        else if (name == "--write-tutorial")
            tutorial = value;
        else {
            std::cerr << "gameserver: unknown option " << name << "\n";
            return 2;
        }
    }
    try {
        if (!tutorial.empty()) {
            const auto report = loopback::tutorial(loopback::Rules(options.rules));
            if (!report.fault().empty()) throw std::runtime_error("tutorial battle: " + report.fault());
            const auto bytes = report.bytes(110100);
            std::ofstream out(tutorial, std::ios::binary);
            out.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
            out.close();
            // Tested after `close`, so that bytes which fail only when the buffer is flushed also
            // give 1.
            return out ? 0 : 1;
        }
        sigset_t ending;
        sigemptyset(&ending);
        sigaddset(&ending, SIGINT);
        sigaddset(&ending, SIGTERM);
        // Must come before the server exists: new threads inherit this mask, and an unblocked
        // signal would end the process before `stop` could run.
        pthread_sigmask(SIG_BLOCK, &ending, nullptr);
        loopback::GameServer server(options);
        std::cout << "gameserver " << options.address << " login " << options.loginPort << " game " << options.gamePort
                  << " http " << options.httpPort << " control " << options.controlPort << std::endl;
        int signal;
        sigwait(&ending, &signal);
        if (!server.stop()) throw std::runtime_error("the last changes to the accounts are lost");
    } catch (const std::exception& error) {
        std::cerr << "gameserver: " << error.what() << "\n";
        return 1;
    }
    return 0;
}
