#include "platform/sdl/GlesGpu.h"

#include <GLES2/gl2.h>
#include <GLES2/gl2ext.h>
#include <SDL.h>

#include <cstring>

namespace platform {

enum Attribute { CORNER, START, EDGES, PIXELS, COLOUR, KIND, ATTRIBUTES };

// Each quad is an instance of the four corners.
static const char* const kPictureVertex = R"(
attribute vec2 corner;
attribute vec2 start;
attribute vec4 edges, pixels, colour;
attribute vec2 kind;
uniform vec4 linear;
uniform vec2 offset;
uniform float alpha;
uniform vec2 sizes[8];
varying vec4 vColour;
varying vec4 vPixel;  // and the size of the texture
varying vec2 vKind;   // the number of the texture, and whether it is smooth
void main() {
  vec2 place = start + corner.x * edges.xy + corner.y * edges.zw;
  gl_Position = vec4(place.x * linear.xy + place.y * linear.zw + offset, 0.0, 1.0);
  vPixel = vec4(mix(pixels.xy, pixels.zw, corner) / 4.0, sizes[int(kind.x)]);
  vKind = kind;
  vColour = colour.bgra * alpha;
}
)";

static const char* const kPictureFragment = R"(
varying vec4 vColour;
varying vec4 vPixel;
varying vec2 vKind;
uniform sampler2D textures[COUNT];
uniform float saturation;
void main() {
  vec2 at = mix(floor(vPixel.xy) + 0.5, vPixel.xy, vKind.y) / vPixel.zw;
  vec4 colour;
  PICK
  colour *= vColour;
#ifdef GREY
  colour.rgb = mix(vec3(dot(colour.rgb, vec3(0.3086, 0.6094, 0.082))), colour.rgb, saturation);
#endif
  gl_FragColor = colour;
}
)";

static const char* const kBlurVertex = R"(
attribute vec2 corner;
varying vec2 vAt;
void main() {
  vAt = corner;
  gl_Position = vec4(corner * 2.0 - 1.0, 0.0, 1.0);
}
)";

static const char* const kBlurFragment = R"(
varying vec2 vAt;
uniform sampler2D textures[1];
uniform vec2 radius;
uniform vec4 colour;
void main() {
  float sum = 0.0, weights = 0.0;
  for (int i = -4; i <= 4; ++i) {
    float t = float(i) / 4.0, weight = exp(-2.0 * t * t);
    sum += weight * texture2D(textures[0], vAt + radius * t).a;
    weights += weight;
  }
  gl_FragColor = vec4(colour.rgb, 1.0) * min(sum / weights * colour.a, 1.0);
}
)";

static uint32_t Compile(uint32_t kind, const std::string& source) {
  const uint32_t shader = glCreateShader(kind);
  const std::string all =
      "#ifdef GL_FRAGMENT_PRECISION_HIGH\nprecision highp float;\n#else\nprecision mediump float;\n#endif\n" +
      source;
  const char* text = all.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  return shader;
}

GlesGpu::Program GlesGpu::Link(const std::string& vertex, const std::string& fragment) {
  Program program;
  program.id = glCreateProgram();
  const uint32_t shaders[] = {Compile(GL_VERTEX_SHADER, vertex), Compile(GL_FRAGMENT_SHADER, fragment)};
  for (const uint32_t shader : shaders) glAttachShader(program.id, shader);
  const char* const names[ATTRIBUTES] = {"corner", "start", "edges", "pixels", "colour", "kind"};
  for (uint32_t i = 0; i < ATTRIBUTES; ++i) glBindAttribLocation(program.id, i, names[i]);
  glLinkProgram(program.id);
  int isLinked = 0;
  glGetProgramiv(program.id, GL_LINK_STATUS, &isLinked);
  if (!isLinked) {
    char text[1000] = "";
    glGetProgramInfoLog(program.id, sizeof text, nullptr, text);
    throw std::runtime_error(std::string("The GPU refused a program: ") + text);
  }
  for (const uint32_t shader : shaders) glDeleteShader(shader);

  glUseProgram(program.id);
  const auto find = [&](const char* name) { return glGetUniformLocation(program.id, name); };
  program.linear = find("linear");
  program.offset = find("offset");
  program.alpha = find("alpha");
  program.sizes = find("sizes");
  program.saturation = find("saturation");
  program.radius = find("radius");
  program.colour = find("colour");
  const int units[DrawCall::kMostTextures] = {0, 1, 2, 3, 4, 5, 6, 7};
  int count = 0;
  while (glGetUniformLocation(program.id, ("textures[" + std::to_string(count) + "]").c_str()) >= 0) ++count;
  glUniform1iv(find("textures"), count, units);
  return program;
}

// One for each power of two, since every texture more costs the GPU time.
const GlesGpu::Program& GlesGpu::PictureProgram(int textures, bool isGrey) {
  int count = 1;
  while (count < textures) count *= 2;
  Program& program = fPictures[isGrey ? -count : count];
  if (program.id) return program;

  std::string pick;
  for (int i = 0; i < count; ++i) {
    const std::string n = std::to_string(i);
    if (i < count - 1) pick += "if (vKind.x < " + n + ".5) ";
    pick += "colour = texture2D(textures[" + n + "], at);" + (i < count - 1 ? " else " : "");
  }
  const std::string defines = "#define COUNT " + std::to_string(count) + "\n#define PICK " + pick + "\n" +
                              (isGrey ? "#define GREY\n" : "");
  return program = Link(kPictureVertex, defines + kPictureFragment);
}

#ifdef __EMSCRIPTEN__
constexpr bool kReadsMemory = false;  // WebGL draws from buffers only
#else
constexpr bool kReadsMemory = true;
#endif

// Beyond OpenGL ES 2. Instances are there on every GPU of the last ten years, by one name or another.
static PFNGLDRAWARRAYSINSTANCEDANGLEPROC DrawInstances;
static PFNGLVERTEXATTRIBDIVISORANGLEPROC SetDivisor;

template <class F>
static void Find(F& function, std::initializer_list<const char*> names) {
  for (const char* name : names)
    if (!function) function = reinterpret_cast<F>(SDL_GL_GetProcAddress(name));
}

GlesGpu::GlesGpu(SDL_Window& window, bool canBeLost)
    : fWindow(window), fContext(SDL_GL_CreateContext(&window)), fCanBeLost(canBeLost) {
  if (!fContext) throw std::runtime_error(std::string("No OpenGL ES 2: ") + SDL_GetError());
  Find(DrawInstances, {"glDrawArraysInstanced", "glDrawArraysInstancedANGLE", "glDrawArraysInstancedEXT"});
  Find(SetDivisor, {"glVertexAttribDivisor", "glVertexAttribDivisorANGLE", "glVertexAttribDivisorEXT"});
  if (!DrawInstances || !SetDivisor) throw std::runtime_error("This GPU draws no instances");

  const float corners[] = {0, 0, 1, 0, 0, 1, 1, 1};
  glGenBuffers(1, &fCorners);
  glBindBuffer(GL_ARRAY_BUFFER, fCorners);
  glBufferData(GL_ARRAY_BUFFER, sizeof corners, corners, GL_STATIC_DRAW);
  glVertexAttribPointer(CORNER, 2, GL_FLOAT, false, 0, nullptr);
  for (uint32_t i = 0; i < ATTRIBUTES; ++i) {
    glEnableVertexAttribArray(i);
    SetDivisor(i, i == CORNER ? 0 : 1);
  }
  glBindBuffer(GL_ARRAY_BUFFER, 0);
  if (!kReadsMemory) glGenBuffers(kBuffers, fBuffers.data());
  glGenFramebuffers(1, &fFrame);
  fBlur = Link(kBlurVertex, kBlurFragment);
  glPixelStorei(GL_PACK_ALIGNMENT, 1);
}

GlesGpu::~GlesGpu() { SDL_GL_DeleteContext(fContext); }

void GlesGpu::MakeCurrent() const {
  if (SDL_GL_GetCurrentContext() != fContext) SDL_GL_MakeCurrent(&fWindow, fContext);
}

std::string GlesGpu::description() const {
  const auto text = [](uint32_t name) {
    return std::string(reinterpret_cast<const char*>(glGetString(name)));
  };
  return text(GL_VERSION) + ", " + text(GL_RENDERER);
}

uint32_t GlesGpu::MakeTexture(int width, int height) {
  MakeCurrent();
  uint32_t texture = 0;
  glGenTextures(1, &texture);
  Bind(0, texture);
  for (const uint32_t filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
    glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
  for (const uint32_t edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
    glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
  return texture;
}

void GlesGpu::Upload(uint32_t texture, const PixelRect& place, const uint32_t* pixels) {
  Bind(0, texture);
  glTexSubImage2D(GL_TEXTURE_2D, 0, place.x, place.y, place.width, place.height, GL_RGBA, GL_UNSIGNED_BYTE,
                  pixels);
}

void GlesGpu::DeleteTexture(uint32_t texture) { glDeleteTextures(1, &texture); }

void GlesGpu::Bind(int unit, uint32_t texture) {
  glActiveTexture(GL_TEXTURE0 + uint32_t(unit));
  glBindTexture(GL_TEXTURE_2D, texture);
}

// The rows of a texture are kept from the top, those of the window from the bottom.
void GlesGpu::setTarget(const GpuTexture* texture, int width, int height) {
  MakeCurrent();
  glBindFramebuffer(GL_FRAMEBUFFER, texture ? fFrame : 0);
  if (texture) glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture->id(), 0);
  glViewport(0, 0, width, height);
  fWidth = width;
  fHeight = height;
  fIsWindow = !texture;
}

void GlesGpu::clear(uint32_t colour) {
  const auto channel = [&](int shift) { return float(colour >> shift & 255) / 255; };
  glDisable(GL_SCISSOR_TEST);
  glClearColor(channel(16), channel(8), channel(0), channel(24));
  glClear(GL_COLOR_BUFFER_BIT);
}

static void SetBlend(BlendMode mode) {
  struct Factors {
    uint32_t source, target;
  };
  constexpr Factors kFactors[] = {{GL_ONE, GL_ONE_MINUS_SRC_ALPHA},   // NORMAL
                                  {GL_ONE, GL_ONE},                   // ADD
                                  {GL_ZERO, GL_ONE_MINUS_SRC_ALPHA},  // ERASE
                                  {GL_ONE, GL_ZERO}};                 // NONE
  const Factors& factors = kFactors[int(mode)];
  glBlendFunc(factors.source, factors.target);
}

void GlesGpu::SetClip(const PixelRect& clip) {
  if (clip == PixelRect{0, 0, fWidth, fHeight}) return glDisable(GL_SCISSOR_TEST);
  glEnable(GL_SCISSOR_TEST);
  glScissor(clip.x, fIsWindow ? fHeight - clip.y - clip.height : clip.y, clip.width, clip.height);
}

// `first` is the address of the first quad, or its place in the buffer.
static void PointTo(uintptr_t first) {
  struct Field {
    Attribute attribute;
    int count;
    uint32_t type;
    bool isFraction;
    size_t offset;
  };
  constexpr Field kFields[] = {{START, 2, GL_FLOAT, false, 0},
                               {EDGES, 4, GL_FLOAT, false, 8},
                               {PIXELS, 4, GL_UNSIGNED_SHORT, false, offsetof(GpuQuad, pixels)},
                               {COLOUR, 4, GL_UNSIGNED_BYTE, true, offsetof(GpuQuad, colour)},
                               {KIND, 2, GL_UNSIGNED_SHORT, false, offsetof(GpuQuad, texture)}};
  for (const Field& f : kFields)
    glVertexAttribPointer(f.attribute, f.count, f.type, f.isFraction, sizeof(GpuQuad),
                          reinterpret_cast<const void*>(first + f.offset));
}

void GlesGpu::draw(const GpuQuad* quads, const std::vector<DrawCall>& calls) {
  if (!kReadsMemory) {
    fBuffer = (fBuffer + 1) % kBuffers;
    glBindBuffer(GL_ARRAY_BUFFER, fBuffers[size_t(fBuffer)]);
    glBufferData(GL_ARRAY_BUFFER, (calls.back().firstQuad + calls.back().quads) * GLsizeiptr(sizeof(GpuQuad)),
                 quads, GL_STREAM_DRAW);
  }
  const uintptr_t begin = kReadsMemory ? reinterpret_cast<uintptr_t>(quads) : 0;
  glEnable(GL_BLEND);
  const double y = fIsWindow ? -1 : 1;
  const Matrix toClipSpace{2.0 / fWidth, 0, 0, y * 2 / fHeight, -1, -y};
  for (const DrawCall& call : calls) {
    const Program& program = PictureProgram(call.textureCount, call.effects.saturation != 1);
    glUseProgram(program.id);
    const Matrix m = call.matrix * toClipSpace;
    glUniform4f(program.linear, float(m.a), float(m.b), float(m.c), float(m.d));
    glUniform2f(program.offset, float(m.tx), float(m.ty));
    glUniform1f(program.alpha, call.alpha);
    glUniform2fv(program.sizes, call.textureCount, call.sizes.data());
    glUniform1f(program.saturation, call.effects.saturation);
    for (int i = 0; i < call.textureCount; ++i) Bind(i, call.textures[size_t(i)]);
    SetBlend(call.effects.blend);
    SetClip(call.effects.clip);
    PointTo(begin + uintptr_t(call.firstQuad) * sizeof(GpuQuad));
    DrawInstances(GL_TRIANGLE_STRIP, 0, 4, call.quads);
  }
  EmptyBin();
}

void GlesGpu::blur(const GpuTexture& texture, const Blur& blur) {
  const auto channel = [&](int shift) { return float(blur.rgb >> shift & 255) / 255; };
  glUseProgram(fBlur.id);
  glUniform2f(fBlur.radius, blur.x / float(texture.width()), blur.y / float(texture.height()));
  glUniform4f(fBlur.colour, channel(16), channel(8), channel(0), blur.strength);
  Bind(0, texture.id());
  glDisable(GL_BLEND);
  glDisable(GL_SCISSOR_TEST);
  glDrawArrays(GL_TRIANGLE_STRIP, 0, 4);
}

void GlesGpu::read(int width, int height, uint32_t* pixels) {
  glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels);
}

}  // namespace platform
