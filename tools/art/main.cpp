// Draws the game's pictures from lists: art --font FILE --out DIR --state FILE [--names FILE] LIST...
// A picture whose line has not changed since the last run is left alone.
//   art --font FILE --contact PICTURE [--names FILE] [--like TEXT] [--room LENGTH] LIST...
// draws all pictures whose names hold the text on one page, to look at them.
#include <cstdio>  // jpeglib.h needs it

#include <jpeglib.h>
#include <png.h>
#include <sys/stat.h>

#include <atomic>
#include <filesystem>
#include <fstream>
#include <iostream>
#include <map>
#include <memory>
#include <mutex>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "List.h"

namespace fs = std::filesystem;
using art::Canvas;
using art::Job;
using art::Row;

namespace {

// Owns a stdio stream and closes it when the scope ends, also when an exception leaves it. The
// constructor throws if the file can't be opened, so f is never null afterwards.
struct File {
    explicit File(const std::string& name) : f(std::fopen(name.c_str(), "wb")) {
        if (!f) throw std::runtime_error("cannot write " + name);
    }
    ~File() { std::fclose(f); }
    std::FILE* f;
};

// Writes 8-bit RGBA row by row through one line buffer. The canvas holds colours already
// multiplied by their alpha, while PNG wants plain ones, so each colour is divided by its alpha
// again.
void writePng(const Canvas& canvas, const std::string& name) {
    File file(name);
    png_structp png = png_create_write_struct(PNG_LIBPNG_VER_STRING, nullptr, nullptr, nullptr);
    png_infop info = png_create_info_struct(png);
    png_init_io(png, file.f);
    png_set_compression_level(png, 4);
    png_set_filter(png, 0, PNG_FILTER_NONE);  // hardly larger, and the engine decodes it several times as fast
    png_set_IHDR(png, info, static_cast<unsigned>(canvas.width), static_cast<unsigned>(canvas.height), 8,
                 PNG_COLOR_TYPE_RGBA, PNG_INTERLACE_NONE, PNG_COMPRESSION_TYPE_DEFAULT, PNG_FILTER_TYPE_DEFAULT);
    png_write_info(png, info);
    std::vector<png_byte> line(static_cast<std::size_t>(canvas.width) * 4);
    for (int y = 0; y < canvas.height; ++y) {
        const std::uint32_t* in = canvas.data() + static_cast<std::size_t>(y) * canvas.stride();
        for (std::size_t x = 0; x < static_cast<std::size_t>(canvas.width); ++x) {
            std::uint32_t p = in[x], a = p >> 24;
            for (std::size_t i = 0; i < 3; ++i) {
                // i runs over red, green and blue, at bits 16, 8 and 0. Adding a / 2 rounds to
                // nearest: a value of 64 at alpha 128 gives (16320 + 64) / 128 = 128. Alpha 0
                // can't be divided by and gives 0; the limit of 255 catches a value above its
                // alpha.
                std::uint32_t v = p >> (16 - 8 * i) & 255;
                line[x * 4 + i] = static_cast<png_byte>(a ? std::min(255u, (v * 255 + a / 2) / a) : 0);
            }
            line[x * 4 + 3] = static_cast<png_byte>(a);
        }
        png_write_row(png, line.data());
    }
    png_write_end(png, nullptr);
    png_destroy_write_struct(&png, &info);
}

/// For whole-screen pictures without transparency.
void writeJpeg(const Canvas& canvas, const std::string& name) {
    File file(name);
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    jpeg_create_compress(&jpeg);
    jpeg_stdio_dest(&jpeg, file.f);
    jpeg.image_width = static_cast<JDIMENSION>(canvas.width);
    jpeg.image_height = static_cast<JDIMENSION>(canvas.height);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, 90, TRUE);
    jpeg_start_compress(&jpeg, TRUE);
    std::vector<JSAMPLE> line(static_cast<std::size_t>(canvas.width) * 3);
    for (int y = 0; y < canvas.height; ++y) {
        // The alpha byte is dropped without dividing by it, which holds only because write sends
        // nothing here but canvases whose alpha is 255 everywhere.
        const std::uint32_t* in = canvas.data() + static_cast<std::size_t>(y) * canvas.stride();
        for (std::size_t x = 0; x < static_cast<std::size_t>(canvas.width); ++x)
            for (std::size_t i = 0; i < 3; ++i) line[x * 3 + i] = static_cast<JSAMPLE>(in[x] >> (16 - 8 * i) & 255);
        JSAMPROW row = line.data();
        jpeg_write_scanlines(&jpeg, &row, 1);
    }
    jpeg_finish_compress(&jpeg);
    jpeg_destroy_compress(&jpeg);
}

/// Loaders go by content, so an opaque picture may be a JPEG whatever its name ends in.
void write(const Canvas& canvas, const std::string& name) {
    // Only canvases of at least 160000 pixels are tested: 400 by 400 may become a JPEG, 399 by 400
    // stays a PNG. Both loops stop at the first pixel that isn't opaque.
    bool opaque = canvas.width * canvas.height >= 400 * 400;
    for (int y = 0; opaque && y < canvas.height; ++y)
        for (int x = 0; opaque && x < canvas.width; ++x)
            opaque =
                canvas.data()[static_cast<std::size_t>(y) * canvas.stride() + static_cast<std::size_t>(x)] >> 24 == 255;
    // Written beside the final name and then renamed, so a run that breaks off halfway leaves no
    // partial picture for the next run to take as finished.
    std::string part = name + ".part";
    opaque ? writeJpeg(canvas, part) : writePng(canvas, part);
    fs::rename(part, name);
}

struct Box {
    int x = 0, y = 0, w = 0, h = 0;
};

/// The smallest rectangle that holds everything visible; one pixel when there is nothing.
Box trimmed(const Canvas& c) {
    // left and top start past the last pixel, right and bottom at 0, so the first visible pixel
    // sets all four. A single one at 5, 7 gives right 6 and bottom 8, hence a box of 1 by 1.
    int left = c.width, right = 0, top = c.height, bottom = 0;
    for (int y = 0; y < c.height; ++y)
        for (int x = 0; x < c.width; ++x)
            if (c.data()[static_cast<std::size_t>(y) * c.stride() + static_cast<std::size_t>(x)] >> 24) {
                left = std::min(left, x);
                right = std::max(right, x + 1);
                top = std::min(top, y);
                bottom = std::max(bottom, y + 1);
            }
    // right is at least 1 once a visible pixel was met, so 0 means there was none.
    return right ? Box{left, top, right - left, bottom - top} : Box{0, 0, 1, 1};
}

/// Packs the frames in rows, the tallest first, and writes picture and list.
void writeSheet(const Job& job, const std::string& folder) {
    // in is the visible part within the full canvas, x and y its place on the page. row points
    // into the job, which outlives the frames.
    struct Frame {
        const Row* row;
        std::unique_ptr<Canvas> canvas;
        Box in;
        int x = 0, y = 0;
    };
    std::vector<Frame> frames;
    int area = 0, widest = 0;
    for (const Row& row : job.rows) {
        auto canvas = std::make_unique<Canvas>(row.width, row.height);
        art::draw(*canvas, row);
        Box box = trimmed(*canvas);
        // The 2 is a border of one pixel on each side, which keeps neighbours apart on the page.
        area += (box.w + 2) * (box.h + 2);
        widest = std::max(widest, box.w + 2);
        frames.push_back({&row, std::move(canvas), box});
    }
    // Pointers are taken only now that frames has its final size, since push_back can move the
    // elements. Sorting them leaves frames itself in the job's order, which the list file follows.
    std::vector<Frame*> order;
    for (Frame& f : frames) order.push_back(&f);
    std::stable_sort(order.begin(), order.end(), [](Frame* a, Frame* b) { return a->in.h > b->in.h; });
    // Aims at a square page with a tenth to spare: an area of 10000 gives sqrt(11000), cut to 104,
    // plus 8 = 112, unless the widest frame needs more. 2048 is the upper limit.
    int width = std::min(2048, std::max(widest, static_cast<int>(std::sqrt(area * 1.1)) + 8)), x = 0, y = 0, line = 0;
    for (Frame* f : order) {
        if (x + f->in.w + 2 > width) {
            x = 0;
            y += line;
            line = 0;
        }
        f->x = x + 1;
        f->y = y + 1;
        x += f->in.w + 2;
        line = std::max(line, f->in.h + 2);
    }
    // Checked before either output is opened, so a sheet that is too tall leaves the earlier files
    // as they were.
    if (y + line > 4096) throw std::runtime_error("sheet " + job.sheet + " is too large: " + std::to_string(y + line));
    Canvas page(width, y + line);
    std::ofstream list(folder + "/" + job.sheet + ".plist");
    list << "sheet " << job.sheet << ".png\n";
    for (const Frame& f : frames) {
        // The shift by in.x and in.y brings the visible part to f.x, f.y, and the clip confines
        // the paint to that box. Clips only ever shrink, so each frame needs its own save and
        // restore.
        cairo_save(page.cr);
        cairo_rectangle(page.cr, f.x, f.y, f.in.w, f.in.h);
        cairo_clip(page.cr);
        page.paint(*f.canvas, f.x - f.in.x, f.y - f.in.y);
        cairo_restore(page.cr);
        // After name, place and size come the margins trimmed off at the left and at the bottom,
        // then the untrimmed size. A row 100 high with in.y 10 and in.h 60 has a bottom margin of
        // 30.
        list << "frame " << f.row->name << ' ' << f.x << ' ' << f.y << ' ' << f.in.w << ' ' << f.in.h << ' ' << f.in.x
             << ' ' << f.row->height - f.in.y - f.in.h << ' ' << f.row->width << ' ' << f.row->height << '\n';
    }
    // Cairo may hold drawing back, so the surface is flushed before its pixels are read directly.
    cairo_surface_flush(cairo_get_target(page.cr));
    writePng(page, folder + "/" + job.sheet + ".png");
}

// A job with a sheet name packs all its rows; otherwise its first row becomes a file of its own.
// The rows must not be empty, which run makes sure of. Called from several threads at once.
void make(const Job& job, const std::string& out) {
    std::string folder = out + "/" + job.folder;
    fs::create_directories(folder);
    if (!job.sheet.empty()) return writeSheet(job, folder);
    const Row& row = job.rows.front();
    Canvas canvas(row.width, row.height);
    art::draw(canvas, row);
    cairo_surface_flush(cairo_get_target(canvas.cr));
    write(canvas, folder + "/" + row.name);
}

// The picture's path below the output folder. It is the key in the state file and must agree with
// where make writes.
std::string fileOf(const Job& job) {
    return job.folder + "/" + (job.sheet.empty() ? job.rows.front().name : job.sheet + ".png");
}

/// What the picture depends on: its lines and this program.
std::string keyOf(const Job& job, const std::string& program) {
    // The joined text seeds the dice, and two draws from it form the key. The key must hold no
    // white space, because reading the state file ends it there.
    std::string all = program;
    for (const Row& row : job.rows) all += '\n' + row.source;
    art::Dice dice(all);
    return std::to_string(dice.next()) + std::to_string(dice.next());
}

/// One page with every picture and its name; large ones are made smaller.
void contactPage(const std::vector<Job>& jobs, const std::string& like, const std::string& file, int room) {
    const int width = 1500;
    Canvas page(width, 4000);
    page.rect(0, 0, page.width, page.height).fill(art::rgb(0x8a8f84));
    int x = 8, y = 8, line = 0;
    for (const Job& job : jobs)
        for (const Row& row : job.rows) {
            if ((job.sheet + "/" + row.name).find(like) == std::string::npos) continue;
            // With a room of 300 a picture may be 480 wide and 360 high. One of 960 by 360 is
            // halved to 480 by 180; smaller ones are never enlarged.
            double s = std::min({1.0, 1.6 * room / row.width, 1.2 * room / row.height});
            int w = std::max(static_cast<int>(row.width * s), 64), h = static_cast<int>(row.height * s) + 16;
            if (x + w > width) x = 8, y += line + 6, line = 0;
            // Skips instead of stopping, since a lower picture may still fit on what is left of
            // the page.
            if (y + h > page.height) continue;
            Canvas one(row.width, row.height);
            art::draw(one, row);
            page.at(x, y, s, s, 0, [&] { page.paint(one); });
            page.text(row.name.substr(0, row.name.rfind('.')), x + w / 2.0, y + h - 7, 10, art::kInk, art::kNone, 0, w);
            x += w + 8;
            line = std::max(line, h);
        }
    Canvas cut(width, std::min(page.height, y + line + 8));
    cut.paint(page);
    cairo_surface_flush(cairo_get_target(cut.cr));
    writePng(cut, file);
}

int run(const std::vector<std::string>& args) {
    std::vector<Job> jobs;
    std::map<std::string, std::string> options;
    // An option takes the next argument as its value, and at throws when there is none. Anything
    // else is a list and is read at once, so jobs is complete before the names are applied.
    for (std::size_t i = 1; i < args.size(); ++i) {
        if (args[i].rfind("--", 0) == 0) {
            options[args[i]] = args.at(i + 1);
            ++i;
        } else {
            art::readList(args[i], jobs);
        }
    }
    if (options.count("--names")) art::readNames(options["--names"], jobs);
    Canvas::useFont(options["--font"]);
    const std::string out = options["--out"], stateFile = options["--state"];
    // This mode neither reads nor writes the state file and removes nothing.
    if (options.count("--contact"))
        return contactPage(jobs, options["--like"], options["--contact"],
                           options.count("--room") ? std::stoi(options["--room"]) : 300),
               0;

    std::map<std::string, std::string> before, after;
    std::string key, file;
    // Each line is a key and then the file name up to the line's end, so names may contain spaces.
    // Without a state file the map stays empty and everything is drawn.
    for (std::ifstream in(stateFile); in >> key && std::getline(in >> std::ws, file);) before[file] = key;

    // Size and time of the running binary go into each key, so a rebuilt program draws all
    // pictures anew.
    struct stat self{};
    stat("/proc/self/exe", &self);
    std::string program = std::to_string(self.st_size) + "." + std::to_string(self.st_mtim.tv_sec);
    std::vector<const Job*> stale;
    for (const Job& job : jobs) {
        if (job.rows.empty()) continue;
        file = fileOf(job);
        key = keyOf(job, program);
        // Two jobs with one target would overwrite each other from different threads, so the run
        // ends here, before anything is deleted or drawn.
        if (!after.emplace(file, key).second) throw std::runtime_error("listed twice: " + file);
        if (auto old = before.find(file); old == before.end() || old->second != key || !fs::exists(out + "/" + file))
            stale.push_back(&job);
    }
    // Pictures no longer listed go, along with a sheet's list. remove merely returns false for a
    // file that isn't there.
    for (const auto& [old, unused] : before)
        if (!after.count(old)) {
            fs::remove(out + "/" + old);
            fs::remove(fs::path(out + "/" + old).replace_extension(".plist"));
        }
    // Jobs with the most rows go first, so that a big sheet isn't begun when the other workers are
    // nearly done.
    std::stable_sort(stale.begin(), stale.end(),
                     [](const Job* a, const Job* b) { return a->rows.size() > b->rows.size(); });

    std::atomic<std::size_t> next = 0;
    std::mutex lock;
    std::vector<std::string> faults;
    std::vector<std::thread> workers;
    for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i)
        workers.emplace_back([&] {
            // next++ hands each index to one worker only. The try lies inside the loop, so one
            // failure doesn't keep the worker from its next job.
            for (std::size_t n; (n = next++) < stale.size();) try {
                    make(*stale[n], out);
                } catch (const std::exception& e) {
                    std::lock_guard hold(lock);
                    faults.push_back(fileOf(*stale[n]) + ": " + e.what());
                    // Without an entry in the state file a failed picture counts as new in the
                    // next run and is tried again. Workers touch after and faults only under the
                    // lock.
                    after.erase(fileOf(*stale[n]));
                }
        });
    for (std::thread& worker : workers) worker.join();

    // Written after all workers have joined, since until then they may still erase entries.
    std::ofstream state(stateFile);
    for (const auto& [name, value] : after) state << value << ' ' << name << '\n';
    for (const std::string& fault : faults) std::cerr << "art: " << fault << '\n';
    std::cout << "art: " << stale.size() << " of " << after.size() << " pictures drawn\n";
    return faults.empty() ? 0 : 1;
}

}  // namespace

int main(int argc, char** argv) try { return run({argv, argv + argc}); } catch (const std::exception& e) {
    std::cerr << "art: " << e.what() << '\n';
    return 1;
}
