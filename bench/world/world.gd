# As many sprites under a YSort as the world has things, of which the pets walk. Prints the milliseconds that the
# quickest frame took.
extends SceneTree

const FRAMES = 300
const TEXTURES = 16

var pets = []
var frames = 0
var since = 0
var best = INF

func _init():
	OS.vsync_enabled = false
	var args = OS.get_cmdline_args()
	var things = int(args[-2])
	var walking = int(args[-1])
	var textures = []
	for i in TEXTURES:
		var image = Image.new()
		image.create(64, 64, false, Image.FORMAT_RGBA8)
		image.fill(Color(float(i) / TEXTURES, 0.5, 0.5, 0.5))
		var texture = ImageTexture.new()
		texture.create_from_image(image, 0)
		textures.append(texture)
	var world = YSort.new()
	root.add_child(world)
	for i in things:
		var sprite = Sprite.new()
		sprite.texture = textures[i % TEXTURES]
		sprite.position = Vector2(i * 37 % 736 + 32, i * 91 % 536 + 32)
		world.add_child(sprite)
		if i < walking:
			pets.append(sprite)

func _idle(_delta):
	var now = OS.get_ticks_usec()
	if frames > 0:
		best = min(best, (now - since) / 1000.0)
	since = now
	frames += 1
	var step = Vector2(1, 0.5) if frames / 60 % 2 == 0 else Vector2(-1, -0.5)
	for pet in pets:
		pet.position += step
	if frames == FRAMES:
		print("frame ", best)
		quit()
