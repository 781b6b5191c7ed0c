#include "content/draw/Scenery.h"

namespace content {

namespace {

Shape Diamond(Box box, double radius) {
  const double x = box.x + box.w / 2, y = box.y + box.h / 2;
  return shape::Polygon({{x, box.y}, {box.Right(), y}, {x, box.Bottom()}, {box.x, y}}, radius);
}

Shape Ellipse(double x, double y, double width, double height) {
  return {[=](cairo_t* cairo) {
    cairo_save(cairo);
    cairo_translate(cairo, x, y);
    cairo_scale(cairo, width / 2, height / 2);
    cairo_new_sub_path(cairo);
    cairo_arc(cairo, 0, 0, 1, 0, 2 * M_PI);
    cairo_close_path(cairo);
    cairo_restore(cairo);
  }};
}

// The same "chance" for the same place, everywhere and always.
double Chance(int seed, int index) {
  uint32_t bits = uint32_t(seed) * 2654435761u + uint32_t(index) * 2246822519u;
  bits ^= bits >> 15, bits *= 2246822519u, bits ^= bits >> 13, bits *= 3266489917u, bits ^= bits >> 16;
  return bits / 4294967296.0;
}

// A slab of earth with its surface on top.
void Slab(Picture& onto, double scale, Box ground, const Clay& surface, int seed) {
  const double thick = 7, radius = ground.w * 0.05;
  const Box inner{ground.x + 3, ground.y + 1.5, ground.w - 6, ground.h - 3};
  Clay side{.fill = surface.rim,
            .rim = surface.rim.Darker(0.35f),
            .rimWidth = 1,
            .soft = 3,
            .light = 0.4,
            .shadow = 0};
  Mould(onto, scale, Diamond(inner, radius), side);
  Clay top = surface;
  top.rim = surface.fill.Lighter(0.35f);
  top.rimWidth = 1.5, top.soft = 10, top.light = 0.22, top.shadow = 0;
  const Box plate{inner.x, inner.y - thick, inner.w, inner.h};
  Mould(onto, scale, Diamond(plate, radius), top);

  const int spots = int(ground.w / 12);
  for (int i = 0; i < spots; i++) {
    const double u = Chance(seed, 3 * i) * 1.7 - 0.85,
                 v = (Chance(seed, 3 * i + 1) * 1.7 - 0.85) * (1 - std::abs(u));
    const double size = 5 + 9 * Chance(seed, 3 * i + 2);
    const Colour tone = i % 2 ? surface.fill.Lighter(0.3f) : surface.fill.Darker(0.14f);
    Mould(onto, scale,
          Ellipse(plate.x + plate.w / 2 * (1 + u), plate.y + plate.h / 2 * (1 + v), size, size / 2),
          {.fill = tone.Alpha(0.55f), .rim = tone.Alpha(0.55f), .rimWidth = 0, .light = 0, .shadow = 0});
  }
}

}  // namespace

const Row& Scenery::Scene(const std::string& name) const {
  const Row* scene = fTables.Find("scenes", "name", name);
  if (!scene) throw std::invalid_argument("'" + name + "' has no scene in scenes.table");
  return *scene;
}

std::vector<Scenery::Thing> Scenery::Things(const Row& scene) const {
  std::vector<Thing> things;
  for (const std::string& part : scene.Parts("things: picture x y height")) {
    std::vector<std::string> words = Split(part, ' ');
    Thing thing;
    if (words[0] == "pool" && words.size() > 1) {
      thing.pool = words[1];
      words.erase(words.begin());
    }
    if (words.size() != 4) scene.Fail("'" + part + "' is no picture, x, y and height");
    thing.isMirrored = words[0].ends_with('<');
    thing.picture = words[0].substr(0, words[0].size() - (thing.isMirrored ? 1 : 0));
    thing.x = LeadingReal(words[1]), thing.y = LeadingReal(words[2]), thing.height = LeadingReal(words[3]);
    things.push_back(thing);
  }
  // What is nearer hides what is behind it; pools lie below all.
  std::stable_sort(things.begin(), things.end(), [](const Thing& a, const Thing& b) {
    return std::pair(a.pool.empty(), a.pool.empty() ? a.y : 0) <
           std::pair(b.pool.empty(), b.pool.empty() ? b.y : 0);
  });
  return things;
}

void Scenery::Stand(Picture& onto, double scale, const Thing& thing, Box ground) const {
  const double x = ground.x + ground.w / 2 * (1 + thing.x), y = ground.y + ground.h * thing.y;
  const double height = thing.height * kCell;
  if (!thing.pool.empty()) {
    Clay water = fPainter.Material(thing.pool);
    water.soft = 5, water.light = -0.5, water.rimWidth = 2, water.shadow = 0;
    water.rim = water.fill.Lighter(0.55f);
    Mould(onto, scale, Ellipse(x, y, height * 1.5, height * 0.75), water);
    return;
  }
  const Picture picture = fPainter.Thing(thing.picture);
  const double width = height * picture.Width() / picture.Height();
  Touch(onto, scale, x, y - height * 0.02, width * 1.1);
  Place(onto, scale, picture, {x - width / 2, y - height, width, height},
        {.shadow = 0, .footing = Footing::Ground, .isMirrored = thing.isMirrored});
}

Picture Scenery::Building(const std::string& name, int cells, double scale) const {
  const Row& scene = Scene(name);
  const std::vector<Thing> things = Things(scene);
  const double width = 2 * cells * kCell, depth = cells * kCell;
  double above = 12;
  for (const Thing& thing : things)
    if (thing.pool.empty()) above = std::max(above, thing.height * kCell - thing.y * depth + 10);
  above = std::ceil(above / 2) * 2;

  Picture picture(int(std::lround(width * scale)), int(std::lround((above + depth) * scale)));
  Box ground{0, above, width, depth};
  const bool hasGround = scene.Text("ground") != "-";
  if (hasGround) {
    Slab(picture, scale, ground, fPainter.Material(scene.Text("ground")), int(name.size()) * 31 + name[0]);
    ground.y -= 7;
  }
  for (const Thing& thing : things) Stand(picture, scale, thing, ground);
  return picture;
}

Picture Scenery::Icon(const std::string& name, int cells, int size) const {
  Picture whole(1024, 1024);
  const double width = 2 * cells * kCell, scale = 800 / width;
  std::vector<Thing> things = Things(Scene(name));
  double highest = 0;
  for (const Thing& thing : things) highest = std::max(highest, thing.pool.empty() ? thing.height : 0);
  std::erase_if(things,
                [&](const Thing& thing) { return thing.height < highest * 0.3; });  // too small to see
  for (const Thing& thing : things) Stand(whole, scale, thing, {112 / scale, 450 / scale, width, width / 2});
  Picture icon(size, size);
  const double edge = size * 0.03;
  Place(icon, 1, Cut(whole), Box{0, 0, double(size), double(size)}.Inset(edge), {.shadow = size / 64.0});
  return icon;
}

Picture Scenery::Marker(int cells, double scale) const {
  const double width = 2 * cells * kCell, height = cells * kCell;
  Picture marker(int(std::lround(width * scale)), int(std::lround(height * scale)));
  Clay clay = fPainter.Material("green");
  clay.fill = clay.fill.Alpha(0.55f);
  clay.rimWidth = 2, clay.light = 0, clay.shadow = 0;
  Mould(marker, scale, Diamond({1, 0.5, width - 2, height - 1}, 4), clay);
  return marker;
}

Picture Scenery::Grass(double scale) const {
  const double width = 12 * kCell, height = 6 * kCell;
  const int w = int(std::lround(width * scale)), h = int(std::lround(height * scale));
  // Tufts are repeated at the places of the eight neighbours, so that those on an edge go on behind it.
  Picture meadow(w, h);
  const Clay grass = fPainter.Material("grass");
  cairo_t* cairo = cairo_create(meadow.Surface());
  cairo_set_source_rgb(cairo, grass.fill.r, grass.fill.g, grass.fill.b);
  cairo_paint(cairo);
  cairo_destroy(cairo);
  for (int i = 0; i < 90; i++) {
    const double u = Chance(7, 4 * i), v = Chance(7, 4 * i + 1), size = 9 + 26 * Chance(7, 4 * i + 2);
    const Colour tone = i % 3 ? grass.fill.Lighter(0.12f) : grass.fill.Darker(0.035f);
    for (int column = -1; column <= 1; column++) {
      for (int row = -1; row <= 1; row++) {
        const double x = width / 2 * (1 + (u + column) - (v + row)),
                     y = height / 2 * ((u + column) + (v + row));
        if (x < -size || x > width + size || y < -size || y > height + size) continue;
        Mould(meadow, scale, Ellipse(x, y, size, size / 2),
              {.fill = tone.Alpha(0.6f), .rim = tone.Alpha(0.6f), .rimWidth = 0, .light = 0, .shadow = 0});
      }
    }
  }
  // The edge is cut hard, and a pixel wide of the mark, so that no gap shows between two tiles.
  for (int y = 0; y < h; y++)
    for (int x = 0; x < w; x++)
      if (std::abs(x + 0.5 - w / 2.0) / 2 + std::abs(y + 0.5 - h / 2.0) > h / 2.0 + 1) meadow.Row(y)[x] = 0;
  meadow.Changed();
  return meadow;
}

// Lies enlarged and half transparent over land that is still closed.
Picture Scenery::Lock() const {
  Picture lock(256, 128);
  Clay clay = fPainter.Material("brown");
  clay.fill = clay.fill.Alpha(0.8f);
  clay.light = 0, clay.shadow = 0;
  Mould(lock, 1, Diamond({1, 0.5, 254, 127}, 6), clay);
  Place(lock, 1, fPainter.Thing("1f512"), {104, 34, 48, 56});
  return lock;
}

}  // namespace content
